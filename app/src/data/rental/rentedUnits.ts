import type { InvoiceLineItem } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { gearIdOf } from './noteRows'
import { linesOf } from './pricing'

export type RentedLines = readonly Pick<InvoiceLineItem, 'rentedItem'>[]

/** How many of each line of a sub-rental these lines bill or sell: more may have joined since. Older ones have all of it. */
export function rentedUnits(rental: RentalTransaction, lines: RentedLines = []): readonly number[] {
  const left = new Map<string, number>()
  for (const { lineId, gearId = lineId, quantity } of lines.flatMap(({ rentedItem }) => rentedItem ?? []))
    left.set(gearId, (left.get(gearId) ?? 0) + quantity)
  const hasAll = !left.size
  return linesOf(rental).map((line) => {
    const { id, quantity = 1 } = line
    if (hasAll) return quantity
    const key = left.has(gearIdOf(line)) ? gearIdOf(line) : id
    const units = Math.min(quantity, left.get(key) ?? 0)
    left.set(key, (left.get(key) ?? 0) - units)
    return units
  })
}
