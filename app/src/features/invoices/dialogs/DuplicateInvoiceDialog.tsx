/*
 * Asks before an invoice is copied into a new draft, and leaves the copying and the closing to the
 * caller through onConfirm and onCancel. With an absent or empty number the title speaks of "this
 * invoice" instead. The question is not marked as destructive, as confirming it removes nothing.
 */
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'

interface DuplicateInvoiceDialogProps {
  isOpen: boolean
  sourceInvoiceNumber?: string | null | undefined
  onCancel: () => void
  onConfirm: () => void
}

export function DuplicateInvoiceDialog({
  isOpen,
  sourceInvoiceNumber: number,
  onCancel,
  onConfirm,
}: DuplicateInvoiceDialogProps) {
  const { t } = useTranslation()
  return (
    <ConfirmDialog
      isOpen={isOpen}
      title={
        number
          ? t('invoices.duplicate.titleWithNumber', 'Duplicate invoice {number} as a new draft?', { number })
          : t('invoices.duplicate.title', 'Duplicate this invoice as a new draft?')
      }
      message={t(
        'invoices.duplicate.body',
        'A new draft is created with the same customer, line items, and template. A fresh invoice number is assigned only on finalize.',
      )}
      confirmText={t('common.duplicate', 'Duplicate')}
      onCancel={onCancel}
      onConfirm={onConfirm}
    />
  )
}
