import { daysOf, type Period } from '@common/calendar/schedule'
import { groupBy } from '@common/groupBy'
import { dayNumber, toDay } from '@common/wallTime'
import type { RentalStatus, RentalTransaction } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'
import { everTakenGear, plannedDevice, rentedBesides, takenGear } from './doubleBookings'
import type { GearBooking } from './ics/calendarIcsService'

/** Where some units of an own item are. Nobody writes down which of them. */
export interface GearPlace {
  kind: 'project' | 'rental'
  /** The id of the project or the sub-rental. */
  id: string
  units: number
  /** The last of the days in a row that it stays there, since 1970. */
  until: number
  /** Whether the units should be back already. */
  isLate: boolean
}

const outside: readonly (RentalStatus | 'confirmed' | undefined)[] = ['accepted', 'confirmed', 'active']

function lastInRow(days: readonly number[], from: number): number {
  const known = new Set(days)
  let last = from
  while (known.has(last + 1)) last++
  return last
}

/** What was handed over is out today, whichever days were agreed: early, or late. */
export function whileOut(rental: RentalTransaction, today: string): RentalTransaction {
  const { status, start_date, startDate, end_date, endDate } = rental
  const start = (start_date || startDate || '').slice(0, 10)
  if (status !== 'active' || !start) return rental
  const end = (end_date || endDate || start).slice(0, 10)
  if (today < start) return { ...rental, start_date: today, end_date: end }
  return end < today ? { ...rental, end_date: today } : rental
}

/** Where own gear is on a day ("2026-03-29"), by the id of the item. What is nowhere else is at home. */
export function findGearPlaces(
  projects: readonly Project[],
  subRentals: readonly RentalTransaction[],
  day: string,
): ReadonlyMap<string, readonly GearPlace[]> {
  const today = dayNumber(day)
  const places = new Map<string, GearPlace[]>()
  const put = (gearId: string, place: GearPlace) => {
    const known = places.get(gearId) ?? []
    const same = known.find(({ id }) => id === place.id)
    if (same) {
      same.units += place.units
      same.until = Math.max(same.until, place.until)
    } else known.push(place)
    places.set(gearId, known)
  }
  for (const project of projects) {
    for (const { id, units, days } of takenGear(project)) {
      if (units > 0 && days.includes(today)) {
        put(id, {
          kind: 'project',
          id: project.id,
          units,
          until: lastInRow(days, today),
          isLate: false,
        })
      }
    }
  }
  for (const rental of subRentals) {
    if (!outside.includes(rental.status)) continue
    const last = dayNumber((rental.end_date || rental.endDate || rental.start_date)?.slice(0, 10))
    // It may be agreed that it comes back on the morning after.
    const until = Math.max(last, dayNumber(rental.return_at?.slice(0, 10)) || last)
    for (const { id, units, days } of rentedBesides(projects, [whileOut(rental, day)], today)) {
      if (!days.includes(today)) continue
      put(id, { kind: 'rental', id: rental.id, units, until, isLate: until < today })
    }
  }
  return places
}

interface PlannedUse {
  /** The days on which gear is needed. */
  periods: readonly Partial<Period>[]
  /** The project or sub-rental that is planned: what it has itself is not taken. */
  plannedFor?: string
}

/** How many units of each own item others have on the worst of some days, by the id of the item. */
export function countTakenUnits(
  projects: readonly Project[],
  subRentals: readonly RentalTransaction[],
  { periods, plannedFor }: PlannedUse,
): ReadonlyMap<string, number> {
  const needed = new Set(periods.flatMap((period) => daysOf(period)))
  const taken = new Map<string, number>()
  if (!needed.size) return taken
  const onDays = new Map<string, number>()
  // Gear that a lender rents to a project of their own is planned there already.
  const asking = subRentals.find(({ id }) => id === plannedFor)?.gear_request_project_id
  const isOther = ({ id }: { id: string }) => id !== plannedFor && id !== asking
  for (const { id, units, days } of [
    ...projects.filter(isOther).flatMap(takenGear),
    ...rentedBesides(
      projects,
      subRentals.filter((rental) => isOther(rental) && isOther({ id: rental.linked_project_id ?? '' })),
      Math.min(...needed),
    ),
  ]) {
    for (const day of days) {
      if (!needed.has(day)) continue
      const onDay = (onDays.get(`${id} ${day}`) ?? 0) + units
      onDays.set(`${id} ${day}`, onDay)
      taken.set(id, Math.max(onDay, taken.get(id) ?? 0))
    }
  }
  return taken
}

/** How many units of each own item are away, day by day from `since` on. Nobody reads from it where they are. */
export function countUnitsAway(
  projects: readonly Project[],
  subRentals: readonly RentalTransaction[],
  since: number,
): ReadonlyMap<string, ReadonlyMap<number, number>> {
  const away = new Map<string, Map<number, number>>()
  const demands = [...projects.flatMap(takenGear), ...rentedBesides(projects, subRentals, since)]
  for (const { id, units, days } of demands) {
    const onDays = away.get(id) ?? new Map<number, number>()
    away.set(id, onDays)
    for (const day of days) {
      if (day >= since) onDays.set(day, (onDays.get(day) ?? 0) + units)
    }
  }
  return away
}

interface GearStretch {
  /** Days since 1970, both included. */
  first: number
  last: number
  units: number
}

/** Days in a row on which as many units of an item are away. */
function stretchesOf(
  gearId: string,
  demands: readonly { id: string; units: number; days: readonly number[] }[],
): GearStretch[] {
  const unitsOn = new Map<number, number>()
  for (const { id, units, days } of demands) {
    if (id === gearId) {
      for (const day of days) unitsOn.set(day, (unitsOn.get(day) ?? 0) + units)
    }
  }
  const stretches: GearStretch[] = []
  for (const [day, units] of [...unitsOn].sort(([a], [b]) => a - b)) {
    const open = stretches.at(-1)
    if (open?.last === day - 1 && open.units === units) open.last = day
    else if (units > 0) stretches.push({ first: day, last: day, units })
  }
  return stretches
}

/** When an own item is away, project by project and rental by rental, for its calendar file. */
export function listGearBookings(
  { id, label }: { id: string; label: string },
  projects: readonly Project[],
  subRentals: readonly RentalTransaction[],
): GearBooking[] {
  const bookingsOf = (
    source: { id: string; name: string; client?: string },
    demands: Parameters<typeof stretchesOf>[1],
  ) =>
    stretchesOf(id, demands).map(
      ({ first, last, units }): GearBooking => ({
        id: `${id}-${source.id}-${toDay(first)}`,
        ownedGearId: id,
        startDate: toDay(first),
        endDate: toDay(last),
        gearLabel: label,
        projectName: source.name,
        client: source.client,
        quantity: units,
      }),
    )
  return [
    ...projects.flatMap((project) => bookingsOf(project, takenGear(project))),
    ...subRentals.flatMap((rental) =>
      bookingsOf(
        { id: rental.id, name: rental.name || '', client: rental.renter_name },
        rentedBesides(projects, [rental], Number.NEGATIVE_INFINITY),
      ),
    ),
  ].sort((a, b) => a.startDate.localeCompare(b.startDate))
}

/** Some days of an own item on a shoot or at a renter. */
export interface GearUse extends GearStretch, Pick<GearPlace, 'kind' | 'id'> {}

/** When some own items are rented out, all of them as one. */
function listRentals(
  gearIds: readonly string[],
  projects: readonly Project[],
  subRentals: readonly RentalTransaction[],
): GearUse[] {
  const rented = rentedBesides(projects, subRentals, Number.NEGATIVE_INFINITY)
    .filter(({ id }) => gearIds.includes(id))
    .map((demand) => ({ ...demand, id: '' }))
  return [...groupBy(rented, ({ projectId }) => projectId)].flatMap(([id, demands]) =>
    stretchesOf('', demands).map((stretch): GearUse => ({ ...stretch, kind: 'rental', id })),
  )
}

/** All shoots and rentals of an own item, also those of archived projects. */
export const listGearUses = (
  gearId: string,
  projects: readonly Project[],
  subRentals: readonly RentalTransaction[],
): GearUse[] => [
  ...projects.flatMap((project) =>
    stretchesOf(gearId, everTakenGear(project)).map(
      (stretch): GearUse => ({ ...stretch, kind: 'project', id: project.id }),
    ),
  ),
  ...listRentals([gearId], projects, subRentals),
]

/** The projects that plan with a device of the library, and who rents the user's own units of it. */
export const listDeviceUses = (
  deviceId: string,
  ownedIds: readonly string[],
  projects: readonly Project[],
  subRentals: readonly RentalTransaction[],
): GearUse[] => [
  ...projects.flatMap((project) =>
    stretchesOf(deviceId, plannedDevice(project, deviceId)).map(
      (stretch): GearUse => ({ ...stretch, kind: 'project', id: project.id }),
    ),
  ),
  ...listRentals(ownedIds, projects, subRentals),
]
