/*
 * Shows a button that opens the scanner and adds the scanned pages to the receipt. The scanner is
 * mounted only while it is open, so its code is not loaded before the first press.
 */
import { FilePlus2 } from 'lucide-react'
import { useState } from 'react'
import { addReceiptPages } from '@/core/expenses'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { showToast } from '@/shared/services/showToast'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

/**
 * The scanner is a named export, while a lazy component needs a module with a default one, hence
 * the wrapping.
 */
const PaperScanner = lazyWithRetry(async () => ({
  default: (await import('@/shared/components/scanner')).PaperScanner,
}))

interface AddPagesButtonProps {
  expenseId: string
  receipt: Blob
}

/** Adds pages to a receipt that has several, such as a hotel bill. */
export function AddPagesButton({ expenseId, receipt }: AddPagesButtonProps) {
  const { t } = useTranslation()
  const [isScanning, setIsScanning] = useState(false)
  const title = t('expenses.receipt.addPages', 'Add pages')
  const add = async (pages: File) => {
    // The toast waits until the pages are added, so a failure shows no success. The call gives
    // back the function that takes them off again, which the toast offers for ten seconds.
    const takeOff = await addReceiptPages(expenseId, receipt, pages)
    showToast({
      type: 'success',
      message: t('expenses.receipt.pagesAdded', 'Pages added'),
      duration: 10_000,
      action: { label: t('common.undo', 'Undo'), onClick: takeOff },
    })
  }
  return (
    <>
      <IconButton icon={FilePlus2} label={title} onClick={() => setIsScanning(true)} />
      {isScanning && (
        <DialogOnDemand onClose={() => setIsScanning(false)}>
          <PaperScanner title={title} onScan={add} onClose={() => setIsScanning(false)} />
        </DialogOnDemand>
      )}
    </>
  )
}
