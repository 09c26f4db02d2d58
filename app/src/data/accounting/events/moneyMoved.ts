import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { euroRateOf, inEuros, isIssued, isRateDifference } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { expenseCosts, expensePayments, isCounted } from './expenseEvents'
import { incomeWhenPaid, invoicePayments, portionsLeft } from './invoiceEvents'
import { type Payment, readLinkedPayments } from './payments'
import { createPortions, type RatePart } from './portions'
import type { TaxBooks, TaxEvent } from './taxEvent'

/** What was paid of a document on one day, from bank or till. Below 0 it went back. All in euros. */
export interface MoneyMoved {
  kind: 'invoice' | 'expense'
  /** The document's id. */
  id: string
  name: string
  reference: string
  day: string
  isCash: boolean
  amount: number
  /** Written off for paying early, by VAT rate. */
  discount: readonly Pick<TaxEvent, 'rate' | 'net' | 'vat' | 'owedVat'>[]
  /** The part of the amount that pays fees and interest of a reminder. */
  fee: number
  /** What exchange rates have kept of a sum that nobody has to pay any more; below 0 where more was paid. */
  lostToRate: number
}

const sumOf = (payments: readonly Payment[], field: 'amount' | 'discount') =>
  payments.reduce((sum, payment) => sum + payment[field], 0)

const byMoment = (payments: readonly Payment[]) =>
  groupBy(payments, ({ day, isCash }) => `${day}${isCash ? ' cash' : ''}`)

/** Fees by invoice and day. Who pays too much without a reminder gets it back: that is no income. */
function readFees(books: TaxBooks, paymentsOf: ReturnType<typeof invoicePayments>): Map<string, number> {
  const demanded = books.invoices.filter(({ mahnungen, paidFees }) => mahnungen?.length || paidFees)
  const fees = new Map<string, number>()
  for (const { source, day, net, isFee } of incomeWhenPaid(books, demanded, paymentsOf)) {
    const key = `${source.id} ${day}`
    if (isFee) fees.set(key, roundMoney((fees.get(key) ?? 0) + net))
  }
  return fees
}

function* paidInvoices(books: TaxBooks): Generator<MoneyMoved> {
  const paymentsOf = invoicePayments(books)
  const fees = readFees(books, paymentsOf)
  const portionsOf = portionsLeft(books)
  for (const invoice of books.invoices) {
    if (!isIssued(invoice) || invoice.deleted || euroRateOf(invoice) === null) continue
    const { id, invoiceNumber, customerSnapshot } = invoice
    const payments = paymentsOf(invoice)
    const portions = portionsOf(invoice)
    const moments = [...byMoment(payments).values()]
    for (const some of moments) {
      const [{ day = '', isCash = false } = {}] = some
      const key = `${id} ${day}`
      const discount = inEuros(sumOf(some, 'discount'), invoice)
      yield {
        kind: 'invoice',
        id,
        name: customerSnapshot?.name ?? '',
        reference: invoiceNumber ?? '',
        day,
        isCash,
        amount: inEuros(sumOf(some, 'amount'), invoice),
        discount: discount ? portions.next(discount) : [],
        fee: fees.get(key) ?? 0,
        lostToRate: some === moments.at(-1) ? lossOf(invoice, payments, portions.total) : 0,
      }
      fees.delete(key)
    }
  }
}

/** A payment in euros settles an invoice in another currency, though the rate has moved since. */
function lossOf(invoice: Invoice, payments: readonly Payment[], total: number): number {
  return invoice.status === 'paid' ? rateDifference(payments, total, (amount) => inEuros(amount, invoice)) : 0
}

/** What payments in euros miss of a sum in another currency, where the exchange rate explains it. */
function rateDifference(
  payments: readonly Payment[],
  total: number,
  toEuros = (amount: number) => amount,
): number {
  if (!payments.some(({ isConverted }) => isConverted)) return 0
  const settled = toEuros(sumOf(payments, 'amount') + sumOf(payments, 'discount'))
  const missing = roundMoney(total - settled)
  return isRateDifference(missing, settled) ? missing : 0
}

function* paidExpenses(books: TaxBooks): Generator<MoneyMoved> {
  const linked = readLinkedPayments(books)
  const costsOf = expenseCosts(books)
  for (const expense of books.expenses) {
    if (!isCounted(expense) || expense.autoSource === 'afa') continue
    const payments = expensePayments(expense, linked('expense', expense))
    const costs = costsOf(expense)
    const portions = createPortions(costs)
    // Under § 13b the buyer owes that much less VAT, too.
    const isOwed = costs.some(({ owedVat }) => owedVat !== undefined)
    const withOwed = (part: RatePart) =>
      isOwed ? { ...part, owedVat: roundMoney((part.net * part.rate) / 100) } : part
    const moments = [...byMoment(payments).values()]
    for (const some of moments) {
      const [{ day = '', isCash = false } = {}] = some
      const discount = roundMoney(sumOf(some, 'discount'))
      yield {
        kind: 'expense',
        id: expense.id,
        name: expense.vendor || expense.description || '',
        reference: expense.receiptNumber ?? '',
        day,
        isCash,
        amount: roundMoney(sumOf(some, 'amount')),
        discount: discount ? portions.next(discount).map(withOwed) : [],
        fee: 0,
        lostToRate: some === moments.at(-1) ? rateDifference(payments, portions.total) : 0,
      }
    }
  }
}

/** All that was paid of invoices and expenses, for books that say where the money is. */
export const readMoneyMoved = (books: TaxBooks): MoneyMoved[] => [
  ...paidInvoices(books),
  ...paidExpenses(books),
]
