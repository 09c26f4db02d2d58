import { useNavigate } from 'react-router'
import { buildCreateFromSourceRoute } from '@/data/invoices'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'

interface OrderQuestionProps {
  order: Quote
  onElse: () => void
  onClose: () => void
}

/** Asked where a customer has ordered the work of a project: that was sold at the prices of its quote. */
export function OrderQuestion({ order, onElse, onClose }: OrderQuestionProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const invoiceOfOrder = buildCreateFromSourceRoute('invoice', { kind: 'quote', sourceId: order.id })
  return (
    <Dialog
      isOpen
      title={t('invoices.sold.title', '{number} is accepted, and not billed yet', {
        number: order.quoteNumber ?? '',
      })}
      onClose={onClose}
      actions={
        <>
          <Button data-careful onClick={onElse}>
            {t('invoices.sold.else', 'Bill something else')}
          </Button>
          <Button variant="primary" onClick={() => void navigate(invoiceOfOrder, { replace: true })}>
            {t('invoices.sold.bill', 'Bill the quote')}
          </Button>
        </>
      }
    >
      <p>{t('invoices.sold.text', 'Its invoice has what your customer ordered, at the agreed prices.')}</p>
    </Dialog>
  )
}
