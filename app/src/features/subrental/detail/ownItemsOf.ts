import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { linesOf } from '@/data/rental'

/** Own gear of a rental, each item once. */
export const ownItemsOf = (rental: RentalTransaction): { value: string; label: string }[] => [
  ...new Map(
    linesOf(rental).flatMap(({ gear_id: value, name: label = '' }) =>
      value ? [[value, { value, label }] as const] : [],
    ),
  ).values(),
]
