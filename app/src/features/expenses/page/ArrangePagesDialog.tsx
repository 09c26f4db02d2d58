/*
 * Lets somebody order, turn or leave out the pages of a receipt and writes the result on saving.
 * Each change replaces the list of pages in the draft, and saving hands that list to the core
 * together with the receipt it applies to.
 */
import type { PDFDocumentProxy } from 'pdfjs-dist'
import { arrangeReceiptPages } from '@/core/expenses'
import { useTranslation } from '@/i18n'
import { FormDialog } from '@/shared/components'
import { type PlacedPage, SortablePages } from '@/shared/components/SortablePages'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'

/**
 * Pages are shown from `pdfDocument` but arranged in `receipt`, so both have to be of the same
 * file.
 */
export interface ArrangePagesProps {
  expenseId: string
  receipt: Blob
  pdfDocument: PDFDocumentProxy
  onClose: () => void
}

/** `pages` is null until somebody changes something. */
const untouched: { pages: readonly PlacedPage[] | null } = { pages: null }

export function ArrangePagesDialog({ expenseId, receipt, pdfDocument, onClose }: ArrangePagesProps) {
  const { t } = useTranslation()
  const form = useDraft(untouched, {
    name: null,
    // Null means that nothing was changed, so the receipt is not written again and no undo is
    // offered.
    save: async (_, { pages }) => {
      if (!pages) return
      const putBack = await arrangeReceiptPages(expenseId, receipt, pages)
      showToast({
        type: 'success',
        message: t('expenses.receipt.arranged', 'Pages changed'),
        duration: 10_000,
        action: { label: t('common.undo', 'Undo'), onClick: putBack },
      })
    },
  })
  // Null and an empty list differ here: null is the untouched receipt and blocks nothing, while an
  // empty list means that all pages were left out, which disables the form.
  const { pages } = form.values
  return (
    <FormDialog
      form={form}
      title={t('expenses.receipt.arrange', 'Arrange pages')}
      description={t(
        'pdfTools.organize-pdf.hint',
        'Drag pages to their place. Each can be turned or left out.',
      )}
      disabledReason={
        pages?.length === 0 ? t('expenses.receipt.noPages', 'One page has to stay.') : undefined
      }
      width={680}
      onClose={onClose}
    >
      <SortablePages
        pdfDocument={pdfDocument}
        pages={pages}
        onChange={(changed) => form.set({ pages: changed })}
      />
    </FormDialog>
  )
}
