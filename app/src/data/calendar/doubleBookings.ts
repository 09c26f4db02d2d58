import { nameOfGear } from '@common/calendar/entries'
import { groupBy } from '@common/groupBy'
import { toDay } from '@common/wallTime'
import type { AddressBook } from '@/data/contacts'
import { countUnits, libraryIdOf } from '@/data/owned-gear'
import { bookedDays, comingItems, isLiveProject, ownedUnitsOfRow, workDaysOf } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction, RentalTransactionItem } from '@/data/records/rentalTransactions'
import { compareNames } from '@/shared/utils/compareNames'
import type { Category, CrewMember, Project } from '@/types'
import { entryOfSubRental, gearIdIn } from './entries'
import { typeLabel } from './eventTypes'
import { shownPeriods } from './periods'

/** One person, or more units of an own item than there are, in two projects or sub-rentals on the same days. */
export interface DoubleBooking {
  /** Stays the same as long as the projects share the same first day. */
  key: string
  kind: 'person' | 'gear'
  /** The id of the contact or of the own item. */
  subjectId: string
  name: string
  /** Ids of projects; a sub-rental stands there with its own id. */
  projectIds: readonly string[]
  /** The shared days, since 1970. */
  days: readonly number[]
}

/** What a project asks of one person or item. */
interface Demand {
  id: string
  name: string
  units: number
  days: readonly number[]
}

/** Somebody of a crew, with the days since 1970 on which they work. */
interface BookedMember {
  member: CrewMember
  days: readonly number[]
}

interface Demands {
  crew: readonly BookedMember[]
  gear: readonly Demand[]
}

const range = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index)

const crewOf = (project: Project, worked: readonly number[]): BookedMember[] =>
  [...(project.crew ?? []), ...(project.temporaryCrew ?? [])].map((member) => ({
    member,
    days: workDaysOf(project, member, worked),
  }))

function gearOf({ categories, temporaryGear }: Project, away: readonly number[]): Demand[] {
  const lists = [
    ...categories.map(({ items }) => ({ items, days: away })),
    ...temporaryGear.map((category) => ({ items: category.items, days: bookedDays(category) })),
  ]
  return lists.flatMap(({ items, days }) =>
    items.flatMap(ownedUnitsOfRow).map(([id, units]) => ({ id, name: '', units, days })),
  )
}

/** Days on which the gear of the whole shoot is away, those between work included. */
const awayDaysOf = (project: Project): number[] => [
  ...new Set(shownPeriods(project).flatMap(({ first, last }) => range(first, last))),
]

/** How many units of a device of the library a project plans with, whoever supplies them. */
export function plannedDevice(
  project: Project,
  deviceId: string,
): readonly Pick<Demand, 'id' | 'units' | 'days'>[] {
  const { categories, temporaryGear } = project
  const unitsIn = (list: Category) =>
    comingItems([list]).reduce(
      (sum, item) => sum + (libraryIdOf(item) === deviceId ? Number(item.quantity) || 1 : 0),
      0,
    )
  if (!isLiveProject(project) || ![...categories, ...temporaryGear].some(unitsIn)) return []
  const away = awayDaysOf(project)
  return [
    ...categories.map((list) => ({ id: deviceId, units: unitsIn(list), days: away })),
    ...temporaryGear.map((list) => ({ id: deviceId, units: unitsIn(list), days: bookedDays(list) })),
  ].filter(({ units }) => units > 0)
}

const known = new WeakMap<Project, Demands>()

/** People are needed on the days that are worked; gear is away on those between too. */
function demandsOf(project: Project): Demands {
  let demands = known.get(project)
  if (!demands) {
    const worked = [...new Set(shownPeriods(project).flatMap(({ days }) => days))]
    demands = { crew: crewOf(project, worked), gear: gearOf(project, awayDaysOf(project)) }
    known.set(project, demands)
  }
  return demands
}

/** Who is booked by a project, also without a contact. Who is off or can't come is not. */
export const bookedCrew = (project: Project): readonly BookedMember[] =>
  isLiveProject(project) ? demandsOf(project).crew : []

/** The same by their contacts. */
export const bookedPeople = (project: Project, contacts: AddressBook): readonly Demand[] =>
  bookedCrew(project).flatMap(({ member: { contactId, name = '' }, days }) =>
    contactId ? [{ id: contacts.find(contactId)?.id ?? contactId, name, units: 1, days }] : [],
  )

/** Which days are asked for by several projects, and for more units than there are. */
function clashesOf(demands: readonly (Demand & { projectId: string })[], units: number, since: number) {
  const days = new Map<number, { units: number; projectIds: Set<string> }>()
  for (const demand of demands) {
    for (const day of demand.days) {
      if (day < since) continue
      const asked = days.get(day) ?? { units: 0, projectIds: new Set() }
      asked.units += demand.units
      asked.projectIds.add(demand.projectId)
      days.set(day, asked)
    }
  }
  const byProjects = new Map<string, { projectIds: string[]; days: number[] }>()
  for (const [day, asked] of days) {
    if (asked.projectIds.size < 2 || asked.units <= units) continue
    const projectIds = [...asked.projectIds].sort()
    const clash = byProjects.get(projectIds.join()) ?? { projectIds, days: [] }
    clash.days.push(day)
    byProjects.set(projectIds.join(), clash)
  }
  return [...byProjects.values()].map((clash) => ({ ...clash, days: clash.days.sort((a, b) => a - b) }))
}

function findIn(
  kind: DoubleBooking['kind'],
  demands: readonly (Demand & { projectId: string })[],
  since: number,
  limitOf: (id: string) => { name?: string; units: number } | undefined,
): DoubleBooking[] {
  const byId = groupBy(demands, ({ id }) => id)
  return [...byId].flatMap(([id, asked]) => {
    const limit = limitOf(id)
    if (!limit || asked.every(({ projectId }) => projectId === asked[0]?.projectId)) return []
    const name = limit.name || asked.find((demand) => demand.name)?.name || ''
    return clashesOf(asked, limit.units, since).map(({ projectIds, days }) => ({
      key: [kind, id, ...projectIds, toDay(days[0] ?? 0)].join('::'),
      kind,
      subjectId: id,
      name,
      projectIds,
      days,
    }))
  })
}

/** What a project takes of own gear, with the days since 1970. */
export const takenGear = (project: Project): readonly Demand[] =>
  isLiveProject(project) ? demandsOf(project).gear : []

/** The gear that a project took, also once it is archived: the gear was there. */
export const everTakenGear = (project: Project): readonly Pick<Demand, 'id' | 'units' | 'days'>[] =>
  project.deletedAt || project.trashed ? [] : demandsOf(project).gear

/** What goes out to others, on days from `since` on. */
export const rentedOut = (rentals: readonly RentalTransaction[], since: number) =>
  rentals.flatMap((rental) => {
    const entry = entryOfSubRental(rental)
    if (!entry || entry.last < since) return []
    // What never came back is out for years.
    const days = range(Math.max(entry.first, since), entry.last)
    const { items = [], owned_gear_id, ownedGearItemId } = rental
    const single = { gear_id: owned_gear_id || ownedGearItemId }
    const lines: readonly Partial<RentalTransactionItem>[] = items.length ? items : [single]
    return lines.flatMap(({ quantity = 1, ...line }) => {
      const id = gearIdIn(line)
      return id ? [{ id, name: '', units: quantity, days, projectId: rental.id }] : []
    })
  })

/**
 * An own project counts its gear itself. What has left its list while it was out is still there, and so is all of it
 * before the first and after the last day of the project, until its return is finalized: of the sub-rental by which it
 * went, that much counts.
 */
function goneWith(projects: readonly Project[], rental: RentalTransaction, since: number) {
  const { linked_project_id: projectId, status } = rental
  const project = projectId && status === 'active' ? projects.find(({ id }) => id === projectId) : undefined
  if (!project || !isLiveProject(project)) return rentedOut([rental], since)
  const isBack = project.returnLists?.owned?.isFinalized
  const listed = groupBy(takenGear(project), ({ id }) => id)
  const counted = new Map<string, number>()
  return rentedOut([{ ...rental, linked_project_id: null }], since).flatMap((line) => {
    const rows = listed.get(line.id) ?? []
    const before = counted.get(line.id) ?? 0
    const known = Math.min(line.units, rows.reduce((sum, { units }) => sum + units, 0) - before)
    counted.set(line.id, before + known)
    const days = rows.flatMap((row) => row.days)
    const first = Math.min(...days)
    const last = Math.max(...days)
    return [
      { ...line, units: line.units - known },
      { ...line, units: known, days: line.days.filter((day) => !isBack && (day < first || day > last)) },
    ].filter((gone) => gone.units > 0 && gone.days.length > 0)
  })
}

/**
 * The gear on sub-rentals, without what a lender who also works on the project that asked for it has on that list
 * already.
 */
export function rentedBesides(
  projects: readonly Project[],
  rentals: readonly RentalTransaction[],
  since: number,
) {
  const planned = new Map(
    rentals.flatMap(({ id, gear_request_project_id }) => {
      const asking =
        gear_request_project_id && projects.find((project) => project.id === gear_request_project_id)
      return asking ? [[id, new Set(takenGear(asking).map((demand) => demand.id))]] : []
    }),
  )
  return rentals
    .flatMap((rental) => goneWith(projects, rental, since))
    .filter(({ id, projectId }) => !planned.get(projectId)?.has(id))
}

const allDemands = (projects: readonly Project[], demandsIn: (project: Project) => readonly Demand[]) =>
  projects.flatMap((project) => demandsIn(project).map((demand) => ({ ...demand, projectId: project.id })))

const byDay = (a: DoubleBooking, b: DoubleBooking) =>
  (a.days[0] ?? 0) - (b.days[0] ?? 0) || compareNames(a.name, b.name)

/** Which of these items are booked twice, the earliest first; `since` is as below. */
export function findGearBookedTwice(
  projects: readonly Project[],
  ownedGear: readonly OwnedGearItem[],
  subRentals: readonly RentalTransaction[] = [],
  since = Number.NEGATIVE_INFINITY,
): DoubleBooking[] {
  const live = projects.filter(isLiveProject)
  const items = new Map(ownedGear.map((item) => [item.id, item]))
  const demands = [...allDemands(live, takenGear), ...rentedBesides(live, subRentals, since)]
  return findIn('gear', demands, since, (id) => {
    const item = items.get(id)
    return item && { name: nameOfGear(item, typeLabel), units: countUnits(item) }
  }).sort(byDay)
}

/**
 * Who and what is booked twice, the earliest first. People count by their contact. Only days from `since` on count:
 * whoever looks ahead need not wait for those of many years.
 */
export const findDoubleBookings = (
  projects: readonly Project[],
  contacts: AddressBook,
  ownedGear: readonly OwnedGearItem[],
  subRentals: readonly RentalTransaction[] = [],
  since = Number.NEGATIVE_INFINITY,
): DoubleBooking[] =>
  [
    ...findIn(
      'person',
      allDemands(projects, (project) => bookedPeople(project, contacts)),
      since,
      () => ({ units: 1 }),
    ),
    ...findGearBookedTwice(projects, ownedGear, subRentals, since),
  ].sort(byDay)
