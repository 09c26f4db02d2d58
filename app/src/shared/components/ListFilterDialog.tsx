import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from './Button'
import { Dialog } from './Dialog'

interface ListFilterDialogProps {
  title?: string
  /** How many entries the list still shows. */
  count: number
  onClear: () => void
  onClose: () => void
  /** The fields by which the list is narrowed down. They apply at once. */
  children: ReactNode
}

export function ListFilterDialog({ title, count, onClear, onClose, children }: ListFilterDialogProps) {
  const { t } = useTranslation()
  return (
    <Dialog
      isOpen
      savesAtOnce
      title={title ?? t('invoices.filter.title', 'Filter')}
      summary={count}
      onClose={onClose}
      onSubmit={onClose}
      actions={
        <>
          <Button onClick={onClear}>{t('invoices.filter.clear', 'Show all')}</Button>
          <Button type="submit" variant="primary">
            {t('common.done', 'Done')}
          </Button>
        </>
      }
    >
      {children}
    </Dialog>
  )
}
