import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { computeTotals } from '@common/sales/totals'
import { isIssued, partsBesideBank, resolveIntraCommunityKind } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { dayOf, type Payment, readLinkedPayments, settle } from './payments'
import { createPortions, type RatePart } from './portions'
import type { TaxBooks, TaxEvent } from './taxEvent'

const known = new WeakMap<Invoice, RatePart[]>()

/** What each VAT rate takes of an invoice. One without lines, as imports bring them, stands at the rate that its tax implies. */
export function ratePartsOf(invoice: Invoice): RatePart[] {
  const parts = known.get(invoice) ?? readParts(invoice)
  known.set(invoice, parts)
  return parts
}

function readParts(invoice: Invoice): RatePart[] {
  const { lineItems, total = 0, taxAmount = 0, importedFrom } = invoice
  // The one line of an invoice from another program stands for all of its rates.
  if (lineItems?.length && importedFrom !== 'sevdesk')
    return computeTotals(invoice).perRate.map(({ rate, basis, taxAmount: vat }) => ({
      rate,
      net: basis,
      vat,
    }))
  const net = roundMoney(total - taxAmount)
  const implied = net ? (taxAmount / net) * 100 : 0
  const rate = [0, 7, 19].find((usual) => Math.abs(usual - implied) < 0.5) ?? Math.round(implied)
  return total ? [{ rate, net, vat: taxAmount }] : []
}

const totalOf = (invoice: Invoice) =>
  roundMoney(ratePartsOf(invoice).reduce((sum, { net, vat }) => sum + net + vat, 0))

const isCounted = (invoice: Invoice) => isIssued(invoice) && !invoice.deleted

const eventOf = (invoice: Invoice, day: string, part: RatePart): TaxEvent => ({
  ...{ day, type: 'income', ...part },
  source: { kind: 'invoice', id: invoice.id },
  reference: invoice.invoiceNumber ?? '',
  treatment: invoice.taxTreatment ?? 'standard',
  supply: resolveIntraCommunityKind(invoice),
  ...((invoice.status === 'cancelled' || invoice.isStorno) && { isCancelled: true }),
})

/** All payments of each invoice, also those that went back to the customer. */
export function invoicePayments(books: TaxBooks): (invoice: Invoice) => Payment[] {
  const linked = readLinkedPayments(books)
  const invoices = new Map(books.invoices.map((invoice) => [invoice.id, invoice]))
  const notes = groupBy(
    books.invoices.filter((note) => note.isCreditNote && isCounted(note)),
    ({ creditsInvoiceId }) => creditsInvoiceId,
  )
  const paid = (invoice: Invoice): Payment[] => {
    const { id, status, isStorno, isCreditNote, cancelsInvoiceId, creditSettlement, cashPayment } = invoice
    const links = linked('invoice', id)
    const day = dayOf(invoice.invoiceDate)
    if (isStorno) {
      // What was received for the cancelled one is owed back; where nothing was, nothing moves.
      const cancelled = invoices.get(cancelsInvoiceId ?? '')
      const received = cancelled ? paid(cancelled).reduce((sum, { amount }) => sum + amount, 0) : 0
      return received > 0 ? settle({ owed: roundMoney(0 - received), linked: links, restOn: day }) : []
    }
    if (isCreditNote) {
      const original = invoices.get(invoice.creditsInvoiceId ?? '')
      const settledOn = dayOf(creditSettlement?.settledAt)
      // Set off before its invoice was paid, it has already made that payment smaller.
      const isSmaller =
        creditSettlement?.kind !== 'refund' && !(original?.paidAt && dayOf(original.paidAt) < day)
      return settle({ owed: totalOf(invoice), linked: links, restOn: isSmaller ? null : settledOn || null })
    }
    const paidOn = dayOf(invoice.paidAt)
    const setOff = (notes.get(id) ?? [])
      .filter(
        (note) => note.creditSettlement?.kind !== 'refund' && !(paidOn && paidOn < dayOf(note.invoiceDate)),
      )
      .reduce((sum, note) => sum + totalOf(note), 0)
    const manual = [
      ...partsBesideBank(invoice, links).map(({ paidAt, amount }) => ({ day: dayOf(paidAt), amount })),
      ...(cashPayment ? [{ day: dayOf(cashPayment.paidAt), amount: cashPayment.amount }] : []),
    ]
    const isSettled = status === 'paid' || status === 'cancelled'
    return settle({
      owed: roundMoney(totalOf(invoice) + setOff),
      ...{ linked: links, manual },
      restOn: isSettled && paidOn ? paidOn : null,
    })
  }
  return paid
}

/** Income on the days on which it was received. What goes beyond an invoice is fees and interest, without VAT. */
export function* incomeWhenPaid(
  books: TaxBooks,
  invoices: Iterable<Invoice> = books.invoices,
  paymentsOf = invoicePayments(books),
): Generator<TaxEvent> {
  for (const invoice of invoices) {
    if (!isCounted(invoice)) continue
    const portions = createPortions(ratePartsOf(invoice))
    let open = portions.total
    for (const { day, amount, discount } of paymentsOf(invoice)) {
      const isBeyond = portions.total > 0 && amount > open
      const principal = isBeyond ? Math.max(0, open) : amount
      for (const part of portions.next(principal)) yield eventOf(invoice, day, part)
      const fee = roundMoney(amount - principal)
      if (fee) yield { ...eventOf(invoice, day, { rate: 0, net: fee, vat: 0 }), isFee: true }
      open = roundMoney(open - principal - discount)
    }
  }
}

/** Income on the days of its invoices, less what was written off later. Down payments count when they are paid. */
export function* incomeWhenInvoiced(books: TaxBooks): Generator<TaxEvent> {
  const paymentsOf = invoicePayments(books)
  const ids = new Set(books.invoices.filter(({ isAbschlag }) => isAbschlag).map(({ id }) => id))
  const isDownPayment = ({ id, cancelsInvoiceId }: Invoice) => ids.has(id) || ids.has(cancelsInvoiceId ?? '')
  yield* incomeWhenPaid(books, books.invoices.filter(isDownPayment), paymentsOf)
  for (const invoice of books.invoices) {
    if (!isCounted(invoice) || isDownPayment(invoice)) continue
    for (const part of ratePartsOf(invoice)) yield eventOf(invoice, dayOf(invoice.invoiceDate), part)
    const portions = createPortions(ratePartsOf(invoice))
    for (const { day, discount } of paymentsOf(invoice))
      if (discount)
        for (const { rate, net, vat } of portions.next(discount))
          yield eventOf(invoice, day, { rate, net: 0 - net, vat: 0 - vat })
  }
}
