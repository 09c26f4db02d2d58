import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Invoice } from '@/data/records/invoices'
import { openAmount, shareOf } from './candidates'
import type { BestMatch } from './matcher'
import { reminderFeesIn } from './reminderFees'
import { skontoOf } from './skonto'

interface Paid {
  line: BankTransaction
  /** What of the payment belongs to nothing yet. */
  rest: number
  /** The invoice that fits, where it is one. */
  invoice: Invoice | undefined
}

/** How a payment is linked to the document that fits it: with the Skonto that was kept, or the fees of a reminder. */
export function linkOfMatch(match: BestMatch, { line, rest, invoice }: Paid) {
  const discount = (invoice && skontoOf(invoice, line, openAmount(match))) || 0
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
