import type {
  DunningDue,
  IncomeLimit,
  InvoicePaid,
  InvoicePartiallyPaid,
  MahnungIssued,
  PaymentOwedBack,
  PaymentShared,
  QuoteConverted,
} from '../words/invoices'
import { fixedId } from './fixedId'
import { tell } from './tell'

const amountText = (amount: number | undefined): string =>
  typeof amount === 'number' && Number.isFinite(amount) ? amount.toFixed(2) : ''

/** The id by which the news goes again, should the invoice be open after all. */
export const paidNewsOf = (invoiceId: string): string => `invoice_paid_${invoiceId}`

interface Teller {
  /** Whoever hears of it has just noted it by hand. */
  isOwn?: boolean
}

export function notifyInvoicePaid(event: InvoicePaid, { isOwn }: Teller = {}) {
  const { invoiceId = '', invoiceNumber = '', customerName = '', currency = 'EUR', source = '' } = event
  const amount = amountText(event.amount)
  return tell('invoice_paid', event, {
    read: isOwn,
    id: invoiceId ? paidNewsOf(invoiceId) : undefined,
    metadata: { invoiceId, invoiceNumber, customerName, amount, currency, source },
  })
}

/** The id by which the news goes, once the invoice is paid after all. */
export const openNewsOf = (invoiceId: string): string => `payment_shared_${invoiceId}`

/** Says why an invoice that was paid is open again. */
export function notifyPaymentShared(event: PaymentShared) {
  const { invoiceId = '', invoiceNumber = '' } = event
  return tell('payment_shared', event, {
    id: invoiceId ? openNewsOf(invoiceId) : undefined,
    metadata: { invoiceNumber, route: '/accounting/banking' },
  })
}

/** Once for each invoice, whichever device finds it. */
export const notifyPaymentOwedBack = (event: PaymentOwedBack & { invoiceId: string }) =>
  tell('payment_owed_back', event, {
    id: fixedId('payment_owed_back', event.invoiceId),
    metadata: { invoiceId: event.invoiceId, invoiceNumber: event.invoiceNumber ?? '' },
  })

export function notifyInvoicePartiallyPaid(event: InvoicePartiallyPaid, { isOwn }: Teller = {}) {
  const { invoiceId = '', invoiceNumber = '', customerName = '', currency = 'EUR' } = event
  const [paidAmount, totalAmount] = [event.paidAmount, event.totalAmount].map(amountText)
  return tell('invoice_partially_paid', event, {
    read: isOwn,
    metadata: { invoiceId, invoiceNumber, customerName, paidAmount, totalAmount, currency },
  })
}

export function notifyQuoteConverted(event: QuoteConverted) {
  const { quoteId, quoteNumber = '', invoiceId, invoiceNumber = '', customerName = '' } = event
  return tell('quote_converted_to_invoice', event, {
    read: true,
    metadata: { quoteId, quoteNumber, invoiceId, invoiceNumber, customerName },
  })
}

export function notifyMahnungIssued(event: MahnungIssued) {
  const { invoiceId, invoiceNumber = '', stage, currency = 'EUR' } = event
  const totalDemanded = amountText(event.totalDemanded)
  return tell('mahnung_issued', event, {
    read: true,
    metadata: { invoiceId, invoiceNumber, stage, totalDemanded, currency },
  })
}

/** Once a day at most: the id says which. */
export const notifyDunningDue = ({ count, dateToken }: DunningDue & { dateToken: string }) =>
  tell(
    'dunning_due',
    { count },
    {
      id: `dunning_due_${dateToken}`,
      metadata: { count, dateToken, route: '/accounting/dunning' },
    },
  )

/** Once a year and step for each company: whoever puts it away hears no more of it. */
export const notifyIncomeLimit = (event: IncomeLimit, companyId: string) =>
  tell('income_limit', event, {
    id: fixedId('income_limit', companyId, String(event.year), event.step),
    metadata: { route: '/settings/accounting/issuer' },
  })
