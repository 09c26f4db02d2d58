import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { computeTotals } from '@common/sales/totals'
import { knownVatRates } from '@/data/companies'
import {
  cashOf,
  dayOf,
  euroRateOf,
  inEuros,
  isIssued,
  isSetOff,
  isUndone,
  paidOutOf,
  partsBesideBank,
  resolveIntraCommunityKind,
  withNotedDiscounts,
} from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { type Payment, readLinkedPayments, settle } from './payments'
import { createPortions, type Portions, type RatePart } from './portions'
import type { TaxBooks, TaxEvent } from './taxEvent'

const known = new WeakMap<Invoice, RatePart[]>()

/**
 * What each VAT rate takes of an invoice, in its own currency, as customers pay it. One without lines, as imports bring
 * them, stands at the rate that its tax implies.
 */
function partsOf(invoice: Invoice): RatePart[] {
  const parts = known.get(invoice) ?? readParts(invoice)
  known.set(invoice, parts)
  return parts
}

const partInEuros = (part: RatePart, invoice: Invoice): RatePart =>
  euroRateOf(invoice) === 1
    ? part
    : { rate: part.rate, net: inEuros(part.net, invoice), vat: inEuros(part.vat, invoice) }

/** The parts of an invoice in euros, for all that is declared or booked; none while the exchange rate is missing. */
export const ratePartsOf = (invoice: Invoice): RatePart[] =>
  euroRateOf(invoice) === null ? [] : partsOf(invoice).map((part) => partInEuros(part, invoice))

function readParts(invoice: Invoice): RatePart[] {
  const { lineItems, total = 0, taxAmount = 0, importedFrom } = invoice
  // The one line of an invoice from another program stands for all of its rates.
  if (lineItems?.length && importedFrom !== 'sevdesk') {
    return computeTotals(invoice).perRate.map(({ rate, basis, taxAmount: vat }) => ({
      rate,
      net: basis,
      vat,
    }))
  }
  const net = roundMoney(total - taxAmount)
  const implied = net ? (taxAmount / net) * 100 : 0
  // Swiss and French rates, such as 8.1 and 5.5, are no whole numbers.
  const fits = (possible: number) => roundMoney((net * possible) / 100) === taxAmount
  const rate =
    [0, 7, 19].find((usual) => Math.abs(usual - implied) < 0.5) ??
    [Math.round(implied), ...knownVatRates].find(fits) ??
    Math.round(implied)
  return total ? [{ rate, net, vat: taxAmount }] : []
}

const totalOf = (invoice: Invoice) =>
  roundMoney(partsOf(invoice).reduce((sum, { net, vat }) => sum + net + vat, 0))

const stands = (invoice: Invoice) => isIssued(invoice) && !invoice.deleted
const isCounted = (invoice: Invoice) => stands(invoice) && euroRateOf(invoice) !== null

const eventOf = (invoice: Invoice, day: string, part: RatePart): TaxEvent => ({
  day,
  type: 'income',
  ...partInEuros(part, invoice),
  source: { kind: 'invoice', id: invoice.id },
  reference: invoice.invoiceNumber ?? '',
  treatment: invoice.taxTreatment ?? 'standard',
  supply: resolveIntraCommunityKind(invoice),
  ...((invoice.status === 'cancelled' || invoice.isStorno) && { isCancelled: true }),
})

const isSettled = ({ status }: Invoice) => status === 'paid' || status === 'cancelled'

/** What somebody entered that a customer paid beyond the invoice, for reminders. */
const feesOf = (invoice: Invoice) => (isSettled(invoice) && invoice.paidFees) || 0

/** The credit notes of each invoice that made its payment smaller. */
function notesSetOff({ invoices }: TaxBooks): (invoice: Invoice) => Invoice[] {
  const notes = groupBy(
    invoices.filter((note) => note.isCreditNote && stands(note)),
    ({ creditsInvoiceId }) => creditsInvoiceId,
  )
  return (invoice) => {
    const all = notes.get(invoice.id) ?? []
    return isUndone(invoice, all) ? all : all.filter((note) => isSetOff(note, invoice))
  }
}

/** Payments settle first what credit notes have left of an invoice. Whoever pays more pays the credited lines too. */
function portionsToPay(
  invoice: Invoice,
  notes: readonly Invoice[],
  read: (invoice: Invoice) => RatePart[] = partsOf,
): Portions {
  if (!notes.length) return createPortions(read(invoice))
  const byRate = groupBy([invoice, ...notes].flatMap(read), ({ rate }) => rate)
  const sumOf = (parts: readonly RatePart[], field: 'net' | 'vat') =>
    roundMoney(parts.reduce((sum, part) => sum + part[field], 0))
  const left = createPortions(
    [...byRate].map(([rate, parts]) => ({
      rate,
      net: sumOf(parts, 'net'),
      vat: sumOf(parts, 'vat'),
    })),
  )
  const credited = createPortions(
    notes.flatMap(read).map(({ rate, net, vat }) => ({ rate, net: 0 - net, vat: 0 - vat })),
  )
  let done = 0
  return {
    total: left.total,
    next(amount) {
      const before = Math.min(done, left.total)
      done = roundMoney(done + amount)
      const ofLeft = roundMoney(Math.min(done, left.total) - before)
      return [...left.next(ofLeft), ...credited.next(roundMoney(amount - ofLeft))]
    },
  }
}

/** What credit notes have left of each invoice, in euros and by VAT rate, for discounts: credited lines have none to give. */
export function portionsLeft(books: TaxBooks): (invoice: Invoice) => Portions {
  const notesOf = notesSetOff(books)
  return (invoice) => portionsToPay(invoice, notesOf(invoice), ratePartsOf)
}

/** All payments of each invoice in its currency, also those that went back to the customer. */
export function invoicePayments(books: TaxBooks): (invoice: Invoice) => Payment[] {
  const linked = readLinkedPayments(books)
  const invoices = new Map(books.invoices.map((invoice) => [invoice.id, invoice]))
  const notesOf = notesSetOff(books)
  const paid = (invoice: Invoice): Payment[] => {
    const { isStorno, isCreditNote, cancelsInvoiceId, creditSettlement } = invoice
    const cashPayment = cashOf(invoice)
    const links = withNotedDiscounts(invoice, linked('invoice', invoice))
    const day = dayOf(invoice.invoiceDate)
    const entered = partsBesideBank(invoice, links).map(({ paidAt, amount, discount, registerId }) => ({
      day: dayOf(paidAt),
      amount,
      ...(discount && { discount }),
      isCash: !!registerId,
    }))
    if (isStorno) {
      // What was received for the cancelled one is owed back; where nothing was, nothing moves.
      const cancelled = invoices.get(cancelsInvoiceId ?? '')
      const payments = cancelled ? paid(cancelled) : []
      const received = payments.reduce((sum, { amount }) => sum + amount, 0)
      // What the customer had kept of it was written off already, and is owed by nobody a second time.
      const kept = roundMoney(payments.reduce((sum, { discount }) => sum + discount, 0))
      return received > 0
        ? [
            ...settle({
              owed: roundMoney(0 - received),
              linked: links,
              manual: entered,
              restOn: day,
              isRestCash: !!cashPayment,
            }),
            ...(kept ? [{ day, amount: 0, discount: 0 - kept }] : []),
          ]
        : []
    }
    if (isCreditNote) {
      const original = invoices.get(invoice.creditsInvoiceId ?? '')
      const settledOn = dayOf(creditSettlement?.settledAt)
      const isPartOfPayment = original
        ? notesOf(original).some(({ id }) => id === invoice.id)
        : isSetOff(invoice)
      return settle({
        owed: paidOutOf(invoice) || totalOf(invoice),
        linked: links,
        restOn: isPartOfPayment ? null : settledOn || null,
        isRestCash: !!cashPayment,
      })
    }
    const paidOn = dayOf(invoice.paidAt)
    const notes = notesOf(invoice)
    const sumOf = (some: readonly Invoice[]) => some.reduce((sum, note) => sum + totalOf(note), 0)
    const creditedSince = (day: string) =>
      roundMoney(0 - sumOf(notes.filter(({ invoiceDate }) => dayOf(invoiceDate) >= day)))
    const manual = [
      ...entered,
      ...(cashPayment ? [{ day: dayOf(cashPayment.paidAt), amount: cashPayment.amount, isCash: true }] : []),
    ].map((payment) => ({ ...payment, creditedLater: creditedSince(payment.day) }))
    return settle({
      owed: roundMoney(totalOf(invoice) + sumOf(notes) + feesOf(invoice)),
      linked: links,
      manual,
      restOn: isSettled(invoice) && paidOn ? paidOn : null,
      mayExceed: true,
    })
  }
  return paid
}

/** What the customer of an invoice kept for paying early: `gross` in its currency, and in euros the `net` that it lacks. */
export function discountsKept(
  books: Pick<TaxBooks, 'invoices' | 'bankTransactions' | 'bankTransactionLinks'>,
): (invoice: Invoice) => { net: number; gross: number } {
  const all = { ...books, expenses: [], expenseCategories: [] }
  const paymentsOf = invoicePayments(all)
  const portionsOf = portionsLeft(all)
  return (invoice) => {
    const gross = roundMoney(paymentsOf(invoice).reduce((sum, { discount }) => sum + discount, 0))
    if (!gross) return { net: 0, gross }
    const parts = portionsOf(invoice).next(inEuros(gross, invoice))
    return { gross, net: roundMoney(parts.reduce((sum, { net }) => sum + net, 0)) }
  }
}

/** Income on the days on which it was received. What goes beyond an invoice is fees and interest, without VAT. */
export function* incomeWhenPaid(
  books: TaxBooks,
  invoices: Iterable<Invoice> = books.invoices,
  paymentsOf = invoicePayments(books),
): Generator<TaxEvent> {
  const notesOf = notesSetOff(books)
  for (const invoice of invoices) {
    if (!isCounted(invoice)) continue
    const portions = portionsToPay(invoice, notesOf(invoice))
    const total = totalOf(invoice)
    const payments = paymentsOf(invoice)
    const fees = feesOf(invoice)
    const received = payments.reduce((sum, { amount, discount }) => sum + Math.max(0, amount) + discount, 0)
    const sign = Math.sign(total) || 1
    // Credit notes may have made less of the invoice, so fees need not go beyond its total.
    let open = fees ? Math.min(total, roundMoney(received - fees)) : total
    let beyond = 0
    for (const { day, amount, discount } of payments) {
      // What was paid beyond the invoice goes back first.
      const principal =
        sign * amount > 0
          ? sign * Math.min(sign * amount, Math.max(0, sign * open))
          : sign * Math.min(0, sign * (amount + beyond))
      for (const part of portions.next(principal)) yield eventOf(invoice, day, part)
      const fee = roundMoney(amount - principal)
      if (fee) yield { ...eventOf(invoice, day, { rate: 0, net: fee, vat: 0 }), isFee: true }
      beyond = roundMoney(beyond + fee)
      open = roundMoney(open - principal - discount)
    }
  }
}

/** Income on the days of its invoices, less what was written off later. Down payments count when they are paid. */
export function* incomeWhenInvoiced(
  books: TaxBooks,
  invoices: readonly Invoice[] = books.invoices,
): Generator<TaxEvent> {
  const paymentsOf = invoicePayments(books)
  const notesOf = notesSetOff(books)
  const ids = new Set(books.invoices.filter(({ isAbschlag }) => isAbschlag).map(({ id }) => id))
  const isDownPayment = ({ id, cancelsInvoiceId, creditsInvoiceId }: Invoice) =>
    [id, cancelsInvoiceId, creditsInvoiceId].some((each) => each && ids.has(each))
  yield* incomeWhenPaid(books, invoices.filter(isDownPayment), paymentsOf)
  for (const invoice of invoices) {
    if (!isCounted(invoice) || isDownPayment(invoice)) continue
    for (const part of partsOf(invoice)) yield eventOf(invoice, dayOf(invoice.invoiceDate), part)
    const portions = portionsToPay(invoice, notesOf(invoice))
    for (const { day, discount } of paymentsOf(invoice)) {
      if (discount) {
        for (const { rate, net, vat } of portions.next(discount))
          yield eventOf(invoice, day, { rate, net: 0 - net, vat: 0 - vat })
      }
    }
  }
}
