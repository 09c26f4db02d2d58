import { addedToOrder, billAddedToOrder } from '@/core/quotes'
import { updateRecord, useFromLoaded, useRecord } from '@/core/records'
import { buildCreateFromSourceRoute } from '@/data/invoices'
import { withOrderTotals } from '@/data/order-papers'
import { isBillable, quoteIdOf, standingInvoice } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { type OrderConfirmation, orderConfirmations } from '@/data/records/orderConfirmations'
import { useTranslation } from '@/i18n'
import type { LineEdit } from '@/shared/components/sales'

/** The ways to change an order confirmation while it is a draft, and where its invoice stands or is made. */
export function useOrderConfirmationEditorModel(order: OrderConfirmation) {
  const { t } = useTranslation()
  const { id, status = 'draft' } = order
  const change = (edit: (current: OrderConfirmation) => Partial<OrderConfirmation>) =>
    void updateRecord(orderConfirmations, id, (current) =>
      (current.status ?? 'draft') === 'draft' ? withOrderTotals({ ...current, ...edit(current) }) : current,
    )
  const quote = useRecord(customerQuotes, quoteIdOf(order) ?? '')
  const made = useRecord(invoices, quote?.convertedInvoiceId ?? '')
  const invoice = useFromLoaded(invoices, (all) => standingInvoice(made, all))
  const hasMore = useFromLoaded(invoices, (all) => !!quote && addedToOrder(quote.id, all).length > 0)
  const addressOf = (one: Pick<Invoice, 'id'>) => `/accounting/invoices/${one.id}`
  const bill = () => {
    if (invoice && quote && hasMore) {
      return {
        label: t('subrentals.next.invoiceRest', 'Invoice the rest'),
        findAddress: async () => addressOf((await billAddedToOrder(quote.id)) ?? invoice),
      }
    }
    if (invoice) {
      return {
        label: t('orderPapers.openInvoice', 'Open invoice'),
        findAddress: async () => addressOf(invoice),
      }
    }
    if (!quote || !isBillable(quote, invoice)) return null
    return {
      label: t('quotes.actions.invoice', 'Create invoice'),
      findAddress: async () => buildCreateFromSourceRoute('invoice', { kind: 'quote', sourceId: quote.id }),
    }
  }
  return {
    isReadOnly: status !== 'draft',
    billing: bill(),
    change: (fields: Partial<OrderConfirmation>) => change(() => fields),
    editLines: (edit: LineEdit) => change(({ lineItems = [] }) => ({ lineItems: edit(lineItems) })),
  }
}
