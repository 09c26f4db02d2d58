import type { RentalTransactionItem } from '@/data/records/rentalTransactions'
import { nowIso } from '@/shared/utils/plain'

/** A line with so many units back, or with one more by its code. Each code counts once, and no more than went out. */
export function withCheckedIn(line: RentalTransactionItem, value: number | string): RentalTransactionItem {
  const quantity = Math.trunc(line.quantity ?? 1) || 1
  if (typeof value === 'number')
    return { ...line, checkedInQuantity: Math.min(quantity, Math.max(0, Math.trunc(value) || 0)) }
  const { fulfillment = [] } = line
  const isKnown = fulfillment.some(({ barcode }) => barcode === value)
  if (isKnown || fulfillment.length >= quantity) return line
  const unit = { id: value, barcode: value, status: 'In Possession', timestamp: nowIso() }
  return { ...line, fulfillment: [...fulfillment, unit] }
}
