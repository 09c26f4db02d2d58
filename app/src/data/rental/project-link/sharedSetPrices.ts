import { ownedUnitsOfRow } from '@/data/projects'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { GearItem } from '@/types'

const keyOf = (gearId: string | null | undefined, setPrice?: number | null) => `${gearId} ${setPrice}`

/**
 * Answers what the rows of a set on a project's gear list cost a day: their shares of its price, as the sub-rental of
 * that list has them. Nothing where it has none.
 */
export function sharedSetPrices(projectId: string, rentals: readonly RentalTransaction[]) {
  const lines = rentals.flatMap(({ linked_project_id, deleted, items = [] }) =>
    linked_project_id === projectId && !deleted ? items.filter(({ _gearSetPrice }) => _gearSetPrice) : [],
  )
  const shares = new Map(
    lines.map((line) => [keyOf(line.gear_id, line._gearSetPrice), line._gearSetShare ?? line.price ?? 0]),
  )
  return (rows: readonly GearItem[]): number | undefined => {
    const prices = rows.flatMap((row) =>
      ownedUnitsOfRow(row).map(([id, units]) => {
        const share = shares.get(keyOf(id, row._gearSetPricePerDay))
        return share === undefined ? Number.NaN : share * units
      }),
    )
    return prices.reduce((sum, price) => sum + price, 0) || undefined
  }
}
