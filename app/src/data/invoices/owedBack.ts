import { roundMoney } from '@common/money'
import type { Invoice } from '@/data/records/invoices'
import { settledBy } from './wholePayment'

/**
 * What came in for an invoice that another device had cancelled meanwhile, until it has gone back or belongs to another one.
 * Whoever cancels an invoice after its payment knows of the money.
 */
export function owedBackOf({
  status,
  statusHistory = [],
  manualPayments = [],
  paidAmount = 0,
}: Invoice): number {
  if (status !== 'cancelled') return 0
  const paid = statusHistory.findLast((entry) => entry.status === 'paid')
  if (!paid) return paidAmount
  const cancelled = statusHistory.findLast((entry) => entry.status === 'cancelled')
  if (!cancelled || paid.at <= cancelled.at) return 0
  if (paid.channel !== 'manual') return paidAmount
  const isWhole = manualPayments.some(({ discount }) => discount)
  return isWhole
    ? settledBy(manualPayments.map(({ amount }) => ({ amount })))
    : roundMoney(paidAmount + (paid.amount ?? 0))
}
