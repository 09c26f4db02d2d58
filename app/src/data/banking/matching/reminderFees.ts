import { roundMoney } from '@common/money'
import { demandedFees, lastLetterOf } from '@/data/dunning'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Invoice } from '@/data/records/invoices'

interface Received extends Pick<BankTransaction, 'currency'> {
  /** What of the payment belongs to nothing yet. */
  rest: number
  /** What is still to be paid of the invoice itself. */
  open: number
}

/** The part of a payment that pays fees and interest of a reminder, and that reminder; null where it pays none. */
export function reminderFeesIn(invoice: Invoice, { rest, open, currency }: Received) {
  const letter = lastLetterOf(invoice)
  const fees = roundMoney(rest - open)
  if (!letter || currency !== (invoice.currency || 'EUR')) return null
  if (fees <= 0 || fees > demandedFees(invoice)) return null
  return { fees, mahnungIndex: invoice.mahnungen?.indexOf(letter) ?? 0 }
}
