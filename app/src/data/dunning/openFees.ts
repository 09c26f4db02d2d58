import { roundMoney } from '@common/money'
import { openAmountOf } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { demandedFees } from './letters'

/** A paid invoice whose reminders asked for more, and of which nobody has said what became of that. */
export const mayOweFees = (invoice: Invoice): boolean =>
  invoice.status === 'paid' &&
  !invoice.deleted &&
  !invoice.mahnungSettlementOnPayment &&
  demandedFees(invoice) > 0

/** What of the fees and the interest of its reminders is missing in what was `received` for an invoice. */
export function openFeesOf(invoice: Invoice, received: number, creditNotes: readonly Invoice[]): number {
  if (!mayOweFees(invoice)) return 0
  const owed = openAmountOf({ ...invoice, status: 'sent', paidAmount: 0 }, creditNotes)
  const paidFees = Math.max(0, received - owed)
  return Math.max(0, roundMoney(demandedFees(invoice) - paidFees))
}
