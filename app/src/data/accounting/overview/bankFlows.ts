import { roundMoney } from '@common/money'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { toIsoDay } from '@/shared/utils/dates'

export interface BankFlows {
  inflow: number
  outflow: number
  /** How many payments of all days have no document: each waits for a person. */
  unmatchedCount: number
  currency: string
}

type Line = Pick<BankTransaction, 'status' | 'amount' | 'bookingDate' | 'currency'>

/** Sums in euros, as in the rest of the overview: of other currencies nobody knows here what they are worth. */
function flowsOf(lines: readonly Line[], isCounted: (day: string) => boolean): BankFlows {
  const flows = { inflow: 0, outflow: 0, unmatchedCount: 0, currency: 'EUR' }
  for (const { status, amount, bookingDate, currency } of lines) {
    if (status === 'unmatched') flows.unmatchedCount++
    if (status === 'ignored' || !Number.isFinite(amount) || (currency || 'EUR') !== 'EUR') continue
    if (typeof bookingDate !== 'string' || !isCounted(bookingDate.slice(0, 10))) continue
    if (amount < 0) flows.outflow -= amount
    else flows.inflow += amount
  }
  return { ...flows, inflow: roundMoney(flows.inflow), outflow: roundMoney(flows.outflow) }
}

export function currentMonthBankFlows(lines: readonly Line[], now = new Date()): BankFlows {
  const month = toIsoDay(now).slice(0, 7)
  return flowsOf(lines, (day) => day.startsWith(month))
}

export const bankFlowsForRange = (
  lines: readonly Line[],
  { from, to }: { from?: string; to?: string },
): BankFlows =>
  flowsOf(lines, (day) => !!from && !!to && /^\d{4}-\d\d-\d\d$/.test(day) && day >= from && day <= to)
