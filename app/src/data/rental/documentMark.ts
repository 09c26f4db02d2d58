import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { stableId } from '@/shared/utils/stableId'
import { billOf } from './bill'
import { linesOf } from './pricing'

/** What a document says, as a short mark: with another one, the sub-rental says something else by now. */
export function documentMark(rental: RentalTransaction, key: string): string {
  const { renter_name, renter_address, start_date, end_date } = rental
  const used = new Set(linesOf(rental).map(({ categoryId }) => categoryId))
  // Empty groups stand on no paper.
  const categories = rental.categories?.filter(({ id }) => used.has(id))
  const told =
    key === 'quote' || key === 'invoice'
      ? [rental[`${key}_number`], billOf(rental), renter_address]
      : linesOf(rental).map(({ name, quantity, note, components, categoryId }) => [
          name,
          quantity,
          note,
          components,
          categoryId,
        ])
  return stableId(JSON.stringify([told, renter_name, start_date, end_date, categories])).slice(0, 8)
}
