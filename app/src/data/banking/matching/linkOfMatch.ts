import { roundMoney } from '@common/money'
import { skontoTaken } from '@/data/billing'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Invoice } from '@/data/records/invoices'
import { type MatchCandidate, openAmount, shareOf } from './candidates'
import type { BestMatch } from './matcher'
import { reminderFeesIn } from './reminderFees'
import { skontoOf } from './skonto'

interface Paid {
  line: BankTransaction
  /** How much of the payment there is for the document. */
  rest: number
  /** The invoice that fits, where it is one. */
  invoice: Invoice | undefined
}

/** Whether some of these documents come to a sum, each in full or less what may be kept for paying early. */
function comeTo(sum: number, [first, ...others]: readonly MatchCandidate[]): boolean {
  // Customers may round the discount on all of it, not on each.
  if (Math.abs(sum) <= 0.01) return true
  if (!first || sum < 0) return false
  const amounts = [0, openAmount(first), ...(first.early ? [first.early.amount] : [])]
  return amounts.some((amount) => comeTo(roundMoney(sum - amount), others))
}

/** More of a customer's invoices than that nobody pays at once. */
const mostTogether = 8

/**
 * How much of a payment belongs to an invoice. One that settles several of the same customer may be less by the discount on
 * each: then all of `others` come out even that way alone.
 */
export function partOf(
  candidate: MatchCandidate,
  { line, rest }: Pick<Paid, 'line' | 'rest'>,
  others: readonly MatchCandidate[],
): number {
  const { share } = shareOf(candidate, rest)
  const { id, early, customerName, currency } = candidate
  if (!early || share >= rest || line.currency !== currency || line.bookingDate > early.until) return share
  const ofCustomer = others
    .filter((other) => other.id !== id && other.customerName === customerName && !other.isRefund)
    .slice(0, mostTogether)
  const isEven = (part: number) => comeTo(roundMoney(rest - part), ofCustomer)
  return !isEven(share) && isEven(early.amount) ? early.amount : share
}

/** What was kept for paying early: by the terms of one's own invoice, or as the payment of a supplier's bill shows it. */
export function discountIn(candidate: MatchCandidate, { line, rest, invoice }: Paid): number {
  const open = openAmount(candidate)
  // One payment may settle several documents, each less its discount.
  if (invoice) return skontoOf(invoice, { ...line, amount: Math.sign(line.amount) * rest }, open) || 0
  const isInEuros = line.currency === candidate.currency && !candidate.original && !candidate.isConverted
  return line.amount < 0 && isInEuros ? skontoTaken(open, rest) : 0
}

/** How a payment is linked to the document that fits it: with the Skonto that was kept, or the fees of a reminder. */
export function linkOfMatch(match: BestMatch, paid: Paid, others: readonly MatchCandidate[] = []) {
  const { line, rest, invoice } = paid
  const part = partOf(match, paid, others)
  const discount = discountIn(match, { ...paid, rest: part })
  const reminder =
    invoice && reminderFeesIn(invoice, { rest, open: openAmount(match), currency: line.currency })
  const link = {
    transactionId: line.id,
    entityType: match.kind,
    entityId: match.id,
    allocatedAmount: part,
    matchScore: match.matchScore,
    matchReasons: match.matchReasons,
    ...(discount > 0 && { discountApplied: discount, discountKind: 'skonto' as const }),
    ...(reminder && {
      entityType: 'mahnung' as const,
      mahnungIndex: reminder.mahnungIndex,
      allocatedAmount: rest,
    }),
  }
  return { discount, fees: reminder?.fees ?? 0, link }
}
