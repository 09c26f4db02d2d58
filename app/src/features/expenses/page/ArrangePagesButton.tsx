/*
 * Shows a button that opens the dialog for arranging pages, handing on its own props and adding
 * only the way to close it. The dialog is mounted while open and removed on closing.
 */
import { ArrowDownUp } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import type { ArrangePagesProps } from './ArrangePagesDialog'

/**
 * Only the type of the props is imported above, which leaves nothing at run time, so the dialog's
 * code is loaded when it is first drawn.
 */
const ArrangePagesDialog = lazyWithRetry(async () => ({
  default: (await import('./ArrangePagesDialog')).ArrangePagesDialog,
}))

/** Puts the pages of a receipt in order, or takes out one too many. */
export function ArrangePagesButton(props: Omit<ArrangePagesProps, 'onClose'>) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const label = t('expenses.receipt.arrange', 'Arrange pages')
  return (
    <>
      <IconButton icon={ArrowDownUp} label={label} onClick={() => setIsOpen(true)} />
      {isOpen && (
        <DialogOnDemand onClose={() => setIsOpen(false)}>
          <ArrangePagesDialog {...props} onClose={() => setIsOpen(false)} />
        </DialogOnDemand>
      )}
    </>
  )
}
