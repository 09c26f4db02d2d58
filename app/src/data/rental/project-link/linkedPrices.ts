import { ownedUnitsOfRow } from '@/data/projects'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { GearItem } from '@/types'
import { isOver, isPriceTold } from '../lifecycle'

const keyOf = (gearId: string | null | undefined, setPrice?: number | null) => `${gearId} ${setPrice}`

/**
 * What own gear on a project's gear list costs a day, as the sub-rentals of that list have it, or those that a colleague has
 * asked for with it. Nothing where they don't say.
 */
export function linkedPrices(projectId: string, rentals: readonly RentalTransaction[]) {
  const known = rentals.filter(({ deleted }) => !deleted)
  const linked = known.filter(({ linked_project_id }) => linked_project_id === projectId)
  // Gear that is still to come costs what it does now, also where some of it was there before.
  const isPast = linked.every((rental) => isOver(rental))
  const askedFor = known.filter(({ gear_request_project_id }) => gear_request_project_id === projectId)
  const shares = new Map(
    linked
      .flatMap(({ items = [] }) => items.filter(({ _gearSetPrice }) => _gearSetPrice))
      .map((line) => [keyOf(line.gear_id, line._gearSetPrice), line._gearSetShare ?? line.price ?? 0]),
  )
  const told = new Map(
    [...linked, ...askedFor]
      .filter(({ status, linked_project_id }) => isPriceTold(status) || (isPast && !!linked_project_id))
      .filter(({ status }) => status !== 'cancelled')
      .flatMap(({ items = [], gear_request_id }) =>
        items.filter(({ linked_from_project }) => linked_from_project || gear_request_id),
      )
      .flatMap((line) => (!line._gearSetPrice && line.price ? [[line.gear_id, line.price] as const] : [])),
  )
  return {
    /** The rows of a set: their shares of its price. */
    setPriceOf: (rows: readonly GearItem[]): number | undefined => {
      const prices = rows.flatMap((row) =>
        ownedUnitsOfRow(row).map(([id, units]) => {
          const share = shares.get(keyOf(id, row._gearSetPricePerDay))
          return share === undefined ? Number.NaN : share * units
        }),
      )
      return prices.reduce((sum, price) => sum + price, 0) || undefined
    },
    /** One unit, at the price that the renter was told, or that held then: rates may have risen since. */
    unitPriceOf: (gearId: string | undefined): number | undefined => told.get(gearId),
  }
}
