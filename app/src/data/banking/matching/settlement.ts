import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { euroRateOf, isForeign } from '@/data/invoices'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import type { BankStatus } from '../closedLists'

/** A payment is matched once its links add up to it. */
export function isWhollyLinked(line: BankTransaction, links: readonly BankTransactionLink[]): boolean {
  const linked = links.reduce((sum, { allocatedAmount }) => sum + allocatedAmount, 0)
  return links.length > 0 && Math.abs(Math.abs(line.amount) - linked) < 0.01 + 1e-9
}

/** Links whose document is still there: what a deleted expense had of a payment is open again. */
export function standingLinks(
  links: readonly BankTransactionLink[],
  expenses: readonly Pick<Expense, 'id' | 'deleted'>[],
): readonly BankTransactionLink[] {
  const gone = new Set(expenses.flatMap(({ id, deleted }) => (deleted ? id : [])))
  return gone.size ? links.filter(({ entityId }) => !gone.has(entityId)) : links
}

/** How much of a payment no document has taken yet. */
export const restOf = (line: BankTransaction, links: readonly BankTransactionLink[]): number =>
  Math.max(0, roundMoney(Math.abs(line.amount) - links.reduce((sum, link) => sum + link.allocatedAmount, 0)))

/** Sorts links the same on every device, whichever link reached it first. */
const byAge = (one: BankTransactionLink, other: BankTransactionLink): number => {
  const [first, second] =
    one.linkedAt === other.linkedAt ? [one.id, other.id] : [one.linkedAt, other.linkedAt]
  return (first ?? '') < (second ?? '') ? -1 : 1
}

/**
 * Links with what each document really gets. Two devices may have linked the whole of a payment, each to another document:
 * it never gives more than it has, and the later link gets what is left. `standing` are those that take a part of it.
 */
export function shareOut(
  links: readonly BankTransactionLink[],
  lineOf: (id: string) => BankTransaction | undefined,
  standing: readonly BankTransactionLink[] = links,
): readonly BankTransactionLink[] {
  const shares = new Map<string, number>()
  for (const [id, ofLine] of linksByLine(standing)) {
    const line = ofLine.length > 1 && lineOf(id)
    if (!line) continue
    let left = Math.abs(line.amount)
    for (const link of ofLine) {
      if (link.allocatedAmount - left >= 0.01 - 1e-9) shares.set(link.id, left)
      left = Math.max(0, roundMoney(left - link.allocatedAmount))
    }
  }
  if (!shares.size) return links
  return links.map((link) => {
    const allocatedAmount = shares.get(link.id)
    // Nobody has paid early who has not paid.
    return allocatedAmount === undefined ? link : { ...link, allocatedAmount, discountApplied: 0 }
  })
}

export function statusFromLinks(line: BankTransaction, links: readonly BankTransactionLink[]): BankStatus {
  if (isWhollyLinked(line, links)) return 'matched'
  return line.status === 'matched' ? 'unmatched' : line.status
}

interface LinkedPayment {
  day: string
  /** Above 0 the document came nearer to being settled; money that went back counts against it. */
  amount: number
  /** Written off with it. */
  discount: number
  /** Whether euros came for a document in another currency: the sum is right but for a difference in the rate. */
  isConverted?: boolean
}

type Priced = Pick<Invoice, 'currency' | 'fxRate'> &
  Pick<Expense, 'currencyOriginal' | 'amountOriginal' | 'amountEur'>

/**
 * How much of a payment's currency is worth one unit of that in which a document counts: its own for an invoice, euros for
 * an expense. Null where nobody has said so.
 */
export function unitsFor(
  { currency = 'EUR' }: Partial<Pick<BankTransaction, 'currency'>>,
  document: Priced,
): number | null {
  const { currencyOriginal, amountOriginal, amountEur } = document
  if (currency === (document.currency || 'EUR')) return 1
  if (currency === 'EUR') return euroRateOf(document)
  return currency === currencyOriginal && amountOriginal && amountEur ? amountOriginal / amountEur : null
}

/**
 * What bank lines say of a document, by its links and in the currency in which it counts; null for each payment of which
 * nobody knows what it is worth there.
 */
export function linkedPayments(
  kind: 'invoice' | 'expense',
  links: readonly BankTransactionLink[],
  lineOf: (id: string) => BankTransaction | undefined,
  document: Priced = {},
): (LinkedPayment | null)[] {
  const { currencyOriginal = 'EUR' } = document
  const isInOther = isForeign(document) || currencyOriginal !== 'EUR'
  // Each payment takes up the cents that rounding has left of those before: three thirds are the whole.
  let worth = 0
  let counted = 0
  return links.flatMap(({ transactionId, allocatedAmount, discountApplied }) => {
    const line = lineOf(transactionId)
    if (!line || !(allocatedAmount || discountApplied)) return []
    const units = unitsFor(line, document)
    if (units === null) return null
    const sign = line.amount > 0 === (kind === 'invoice') ? 1 : -1
    worth += (sign * allocatedAmount) / units
    const amount = roundMoney(worth - counted)
    counted = roundMoney(counted + amount)
    return {
      day: line.bookingDate,
      amount,
      discount: sign * (discountApplied || 0),
      ...(line.currency === 'EUR' && isInOther && { isConverted: true }),
    }
  })
}

interface Paid {
  /** What was paid, with what was written off for paying early. */
  amount: number
  /** The day of the last payment. */
  day: string
  payments: Omit<LinkedPayment, 'discount'>[]
}

/** What bank lines have paid of a document in all; null where nobody knows what any of them is worth for it. */
export function paidByBank(
  kind: 'invoice' | 'expense',
  links: readonly BankTransactionLink[],
  lineOf: (id: string) => BankTransaction | undefined,
  document?: Priced,
): Paid | null {
  const paid: Paid = { amount: 0, day: '', payments: [] }
  const found = linkedPayments(kind, links, lineOf, document)
  const known = found.filter((payment) => payment !== null)
  if (found.length && !known.length) return null
  for (const { discount, ...payment } of known) {
    paid.amount = roundMoney(paid.amount + payment.amount + discount)
    paid.payments.push(payment)
    if (payment.day > paid.day) paid.day = payment.day
  }
  return paid
}

/** Links by the bank line to which they belong, in the order in which they were linked. */
export function linksByLine(links: readonly BankTransactionLink[]) {
  const byLine = groupBy(links, ({ transactionId }) => transactionId)
  for (const ofLine of byLine.values()) ofLine.sort(byAge)
  return byLine
}
/** Links by what they settle. Those of reminders stand with their invoice. */
export const linksByDocument = (links: readonly BankTransactionLink[]) =>
  groupBy(
    links,
    ({ entityType, entityId }) => `${entityType === 'expense' ? 'expense' : 'invoice'} ${entityId}`,
  )
