import { dueDayOf, linesOf, shiftIsoDate, unitsOf } from './agreedRental'
import type { GearRequest } from './gearRequest'

const firstDayOf = ({ shoot_start, prep_days }: GearRequest) => shiftIsoDate(shoot_start, -prep_days) ?? ''

/** Who else has a quote for the same gear on some of the same days, and for how many units: each may accept it. */
export function findOtherOffers(request: GearRequest, all: readonly GearRequest[], gearId: string | null) {
  const rivals = all.filter(
    (other) =>
      other.id !== request.id &&
      other.status === 'quoted' &&
      firstDayOf(other) <= dueDayOf(request) &&
      dueDayOf(other) >= firstDayOf(request),
  )
  const offers = rivals.flatMap((other) =>
    linesOf(other).flatMap((line) =>
      gearId && line.gearId === gearId
        ? [{ name: other.requester_name || other.project_title || '', units: unitsOf(line.quantity) }]
        : [],
    ),
  )
  return {
    names: [...new Set(offers.map(({ name }) => name))].filter(Boolean),
    units: offers.reduce((sum, { units }) => sum + units, 0),
  }
}
