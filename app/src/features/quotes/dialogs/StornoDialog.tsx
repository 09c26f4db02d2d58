import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { ConfirmDialog, Notice } from '@/shared/components'

interface StornoDialogProps {
  quote: Quote
  isBusy: boolean
  error: string | null
  onConfirm: () => void
  onClose: () => void
}

/** Takes a sent quote back by another one, which has a number of its own. */
export function StornoDialog({ quote, isBusy, error, onConfirm, onClose }: StornoDialogProps) {
  const { t } = useTranslation()
  return (
    <ConfirmDialog
      isOpen
      isDestructive
      busy={isBusy}
      title={t('quotes.storno.title', 'Cancel quote {number}?', { number: quote.quoteNumber })}
      message={t(
        'quotes.storno.text',
        'A quote with the next number takes it back, and its link ends. Both stay in your books, and nobody can undo this.',
      )}
      confirmText={
        isBusy ? t('invoices.cancel.running', 'Canceling …') : t('quotes.storno.action', 'Cancel quote')
      }
      cancelText={t('invoices.cancel.keep', 'Keep it')}
      onConfirm={onConfirm}
      onCancel={onClose}
    >
      {error && <Notice tone="warning">{error}</Notice>}
    </ConfirmDialog>
  )
}
