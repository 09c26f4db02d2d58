import { roundMoney } from '@common/money'
import type { Invoice } from '@/data/records/invoices'
import { isEqual } from '@/shared/utils/difference'
import { settledBy } from './wholePayment'

const openStatuses: readonly unknown[] = ['finalized', 'sent', 'overdue', 'partially_paid']

/**
 * What was paid of an open invoice, once two versions of it have become one: the sum of each side knows only its own parts.
 * What it has beyond them came by the bank, or before the invoice came here.
 */
export function withPartsCounted(merged: Invoice, sides: readonly Invoice[]): Invoice {
  const { status, statusHistory = [], manualPayments = [], total = 0 } = merged
  const isCounted = ({ manualPayments: parts = [], paidAmount = 0 }: Invoice) =>
    isEqual(parts, manualPayments) && paidAmount === (merged.paidAmount ?? 0)
  const [first] = sides
  if (!first || !openStatuses.includes(status) || sides.some(isCounted)) return merged
  // That is the later one, or after an undo the one before it.
  const latest = sides.find(({ paidAmountUpdatedAt: at }) => at === merged.paidAmountUpdatedAt) ?? first
  const beside = (latest.paidAmount ?? 0) - settledBy(latest.manualPayments)
  const paidAmount = Math.min(total, Math.max(0, roundMoney(beside + settledBy(manualPayments))))
  if (paidAmount) return { ...merged, paidAmount, status: 'partially_paid' }
  const before = statusHistory.findLast((entry) => openStatuses.slice(0, 3).includes(entry.status))?.status
  return { ...merged, paidAmount, ...(status === 'partially_paid' && { status: before ?? 'sent' }) }
}
