import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { linesOf, summarizeAllReturnConditions } from '@/data/rental'

/** Own gear of a rental, each item once. */
export const ownItemsOf = (rental: RentalTransaction): { value: string; label: string }[] => [
  ...new Map(
    linesOf(rental).flatMap(({ gear_id: value, name: label = '' }) =>
      value ? [[value, { value, label }] as const] : [],
    ),
  ).values(),
]

/** Own gear that came back broken, each item once. */
export function brokenGearOf(rental: RentalTransaction): string[] {
  const { perItem } = summarizeAllReturnConditions(rental)
  const broken = new Set(
    perItem.flatMap(({ condition, itemId }) => (condition === 'damaged' && itemId) || []),
  )
  return [...new Set(linesOf(rental).flatMap(({ id, gear_id }) => (broken.has(id) && gear_id) || []))]
}
