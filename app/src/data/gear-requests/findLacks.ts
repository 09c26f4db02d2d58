import { linesOf, shiftIsoDate, unitsOf } from './agreedRental'
import { findOtherOffers } from './findOtherOffers'
import type { GearRequest } from './gearRequest'

/** Fewer units are free than all lines together need, or others may still accept a quote for them. */
export type Lack =
  { count: number; wanted: number; names?: undefined } | { count?: undefined; names: readonly string[] }

/** The days on which the owner is without what somebody asks for. */
export const daysAwayOf = ({ shoot_start, shoot_end, prep_days, return_days }: GearRequest) => ({
  start: shiftIsoDate(shoot_start, -prep_days) ?? '',
  end: shiftIsoDate(shoot_end ?? shoot_start, return_days) ?? '',
})

/** Says of own gear what is missing of it for a request; `freeOf` counts what is free on its days. */
export function findLacks(
  request: GearRequest,
  incoming: readonly GearRequest[],
  freeOf: (gearId: string) => number | undefined,
): (gearId: string) => Lack | undefined {
  // Sets and single things are asked for together: each needs what the others take.
  const asked = new Map<string, number>()
  for (const { gearId, quantity } of linesOf(request)) {
    if (gearId) asked.set(gearId, (asked.get(gearId) ?? 0) + unitsOf(quantity))
  }
  return (gearId) => {
    const count = freeOf(gearId)
    const wanted = asked.get(gearId) ?? 0
    if (count === undefined) return undefined
    if (count < wanted) return { count, wanted }
    const { names, units } = findOtherOffers(request, incoming, gearId)
    return count - units < wanted ? { names } : undefined
  }
}
