import type { Quote } from '@/data/records/customerQuotes'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { ConfirmDialog, Notice } from '@/shared/components'

interface StornoDialogProps {
  quote: Quote
  /** The invoice over its deposit, if there is one. */
  deposit?: Invoice | undefined
  isBusy: boolean
  error: string | null
  onConfirm: () => void
  onClose: () => void
}

/** Takes a sent quote back by another one, which has a number of its own. */
export function StornoDialog({ quote, deposit, isBusy, error, onConfirm, onClose }: StornoDialogProps) {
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
      {deposit?.invoiceNumber && (
        <Notice>
          {t(
            'quotes.storno.deposit',
            'The invoice for the deposit, {number}, stays valid. Cancel it, too, if you pay the deposit back.',
            { number: deposit.invoiceNumber },
          )}
        </Notice>
      )}
      {error && <Notice tone="warning">{error}</Notice>}
    </ConfirmDialog>
  )
}
