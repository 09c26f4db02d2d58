/*
 * Asks whether a draft invoice should be deleted and passes the answer to the caller, who does the
 * deleting and the closing. An absent or empty number picks the title without one, so the question
 * never shows a gap where the number would be.
 */
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'

interface DeleteDraftDialogProps {
  isOpen: boolean
  invoiceNumber?: string | null | undefined
  onCancel: () => void
  onConfirm: () => void
}

export function DeleteDraftDialog({
  isOpen,
  invoiceNumber: number,
  onCancel,
  onConfirm,
}: DeleteDraftDialogProps) {
  const { t } = useTranslation()
  return (
    <ConfirmDialog
      isOpen={isOpen}
      isDestructive
      title={
        number
          ? t('invoices.confirmDelete.titleWithNumber', 'Delete draft invoice {number}?', { number })
          : t('invoices.confirmDelete.title', 'Delete draft invoice?')
      }
      message={t(
        'invoices.confirmDelete.body',
        'This permanently removes the draft. Drafts that were never finalized are not subject to GoBD retention.',
      )}
      confirmText={t('common.delete', 'Delete')}
      onCancel={onCancel}
      onConfirm={onConfirm}
    />
  )
}
