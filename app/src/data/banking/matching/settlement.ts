import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Expense } from '@/data/records/expenses'
import type { BankStatus } from '../closedLists'

/** A payment is matched once its links add up to it. */
export function isWhollyLinked(line: BankTransaction, links: readonly BankTransactionLink[]): boolean {
  const linked = links.reduce((sum, { allocatedAmount }) => sum + allocatedAmount, 0)
  return links.length > 0 && Math.abs(Math.abs(line.amount) - linked) < 0.01 + 1e-9
}

/** Those whose document is still there: what a deleted expense had of a payment is open again. */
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
}

/** What bank lines say of a document, by its links. */
export const linkedPayments = (
  kind: 'invoice' | 'expense',
  links: readonly BankTransactionLink[],
  lineOf: (id: string) => BankTransaction | undefined,
  /** What one unit of the document's currency is worth in euros, where it has another one. */
  euroRate = 1,
): LinkedPayment[] =>
  links.flatMap(({ transactionId, allocatedAmount, discountApplied }) => {
    const line = lineOf(transactionId)
    if (!line) return []
    const sign = line.amount > 0 === (kind === 'invoice') ? 1 : -1
    const paid =
      line.currency === 'EUR' && euroRate !== 1 ? roundMoney(allocatedAmount / euroRate) : allocatedAmount
    return {
      ...{ day: line.bookingDate, amount: sign * paid },
      discount: sign * (discountApplied || 0),
    }
  })

interface Paid {
  /** With what was written off for paying early. */
  amount: number
  /** Of the last payment. */
  day: string
  payments: { day: string; amount: number }[]
}

/** What bank lines have paid of a document in all. */
export function paidByBank(
  kind: 'invoice' | 'expense',
  links: readonly BankTransactionLink[],
  lineOf: (id: string) => BankTransaction | undefined,
): Paid {
  const paid: Paid = { amount: 0, day: '', payments: [] }
  for (const { day, amount, discount } of linkedPayments(kind, links, lineOf)) {
    paid.amount = roundMoney(paid.amount + amount + discount)
    paid.payments.push({ day, amount })
    if (day > paid.day) paid.day = day
  }
  return paid
}

/** Links by the bank line to which they belong. */
export const linksByLine = (links: readonly BankTransactionLink[]) =>
  groupBy(links, ({ transactionId }) => transactionId)
/** Links by what they settle. Those of reminders stand with their invoice. */
export const linksByDocument = (links: readonly BankTransactionLink[]) =>
  groupBy(
    links,
    ({ entityType, entityId }) => `${entityType === 'expense' ? 'expense' : 'invoice'} ${entityId}`,
  )
