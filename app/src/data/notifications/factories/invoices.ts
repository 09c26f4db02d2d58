import { notificationAddHandler } from '@/shared/services/notificationAddHandler'
import { amountText } from './words'

interface InvoiceEvent {
  invoiceId?: string
  invoiceNumber?: string
  customerName?: string
  currency?: string
}

const numberText = (number: string | undefined) => number || '(draft)'

export function notifyInvoicePaid(event: InvoiceEvent & { amount?: number; source?: string }) {
  const { invoiceId = '', invoiceNumber = '', customerName = '', currency = 'EUR', source = '' } = event
  const amount = amountText(event.amount)
  const invoice = `Invoice ${numberText(invoiceNumber)}`
  return notificationAddHandler({
    type: 'invoice_paid',
    title: `${invoice} paid`,
    message: `${invoice}${customerName && ` to ${customerName}`} marked paid${amount && ` (${amount} ${currency})`}.`,
    metadata: { invoiceId, invoiceNumber, customerName, amount, currency, source },
  })
}

export function notifyInvoicePartiallyPaid(
  event: InvoiceEvent & { paidAmount?: number; totalAmount?: number },
) {
  const { invoiceId = '', invoiceNumber = '', customerName = '', currency = 'EUR' } = event
  const paidAmount = amountText(event.paidAmount)
  const totalAmount = amountText(event.totalAmount)
  const invoice = `Invoice ${numberText(invoiceNumber)}`
  const total = totalAmount && ` / ${totalAmount} ${currency}`
  return notificationAddHandler({
    type: 'invoice_partially_paid',
    title: `${invoice} partially paid`,
    message: `${invoice}${customerName && ` to ${customerName}`} is partially paid${paidAmount && ` (${paidAmount} ${currency}${total})`}.`,
    metadata: { invoiceId, invoiceNumber, customerName, paidAmount, totalAmount, currency },
  })
}

interface QuoteConverted extends Omit<InvoiceEvent, 'currency'> {
  quoteId?: string
  quoteNumber?: string
}

export function notifyQuoteConverted(event: QuoteConverted) {
  const { quoteId, quoteNumber = '', invoiceId, invoiceNumber = '', customerName = '' } = event
  const quote = `Quote ${numberText(quoteNumber)}`
  return notificationAddHandler({
    type: 'quote_converted_to_invoice',
    title: `${quote} → Invoice ${numberText(invoiceNumber)}`,
    message: `${quote}${customerName && ` for ${customerName}`} converted to invoice ${numberText(invoiceNumber)}.`,
    metadata: { quoteId, quoteNumber, invoiceId, invoiceNumber, customerName },
  })
}

interface MahnungIssued extends Omit<InvoiceEvent, 'customerName'> {
  stage: number
  totalDemanded?: number
}

export function notifyMahnungIssued(event: MahnungIssued) {
  const { invoiceId, invoiceNumber = '', stage, currency = 'EUR' } = event
  const totalDemanded = amountText(event.totalDemanded)
  const number = numberText(invoiceNumber)
  return notificationAddHandler({
    type: 'mahnung_issued',
    title: `Mahnung ${stage} issued — invoice ${number}`,
    message: `Stage ${stage} dunning notice issued for ${number}${totalDemanded && ` (${totalDemanded} ${currency})`}.`,
    metadata: { invoiceId, invoiceNumber, stage, totalDemanded, currency },
  })
}
