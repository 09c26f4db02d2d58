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

/** What was kept for paying early: by the terms of one's own invoice, or as the payment of a supplier's bill shows it. */
export function discountIn(candidate: MatchCandidate, { line, rest, invoice }: Paid): number {
  const open = openAmount(candidate)
  // One payment may settle several documents, each less its discount.
  if (invoice) return skontoOf(invoice, { ...line, amount: Math.sign(line.amount) * rest }, open) || 0
  const isInEuros = line.currency === candidate.currency && !candidate.original && !candidate.isConverted
  return line.amount < 0 && isInEuros ? skontoTaken(open, rest) : 0
}

/** How a payment is linked to the document that fits it: with the Skonto that was kept, or the fees of a reminder. */
export function linkOfMatch(match: BestMatch, paid: Paid) {
  const { line, rest, invoice } = paid
  const discount = discountIn(match, paid)
  const reminder =
    invoice && reminderFeesIn(invoice, { rest, open: openAmount(match), currency: line.currency })
  const link = {
    transactionId: line.id,
    entityType: match.kind,
    entityId: match.id,
    allocatedAmount: shareOf(match, rest).share,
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
