import { mapReferences } from '@/data/mapReferences'
import type { HouseOrder } from '@/data/records/project-sections/houseOrders'
import { projects as projectsKind } from '@/data/records/projects'
import { isOrderOut } from '@/data/rental'
import { changeRows, joinShares } from '@/data/rental-houses'
import { withFields } from '@/shared/utils/shape'
import type { Project } from '@/types'

/** What a project keeps by the ids of its houses. */
const keptByHouse = ['providerPickupAppointments', 'houseOrders', 'pickupLists'] as const

/** Looks quickly: following all references of 200 large projects takes a second, and few name a house that went. */
function namesOneOf({ categories, temporaryGear, ...project }: Project, ids: ReadonlyMap<string, string>) {
  if (keptByHouse.some((field) => Object.keys(project[field] ?? {}).some((id) => ids.has(id)))) return true
  for (const { items } of [...(categories ?? []), ...(temporaryGear ?? [])]) {
    for (const { providerAssignments } of items) {
      for (const assignment of providerAssignments ?? []) {
        if (assignment?.rentalHouseIds?.some((id) => ids.has(id))) return true
      }
    }
  }
  const sums = JSON.stringify([project.budget, project.billingActuals, project.billingSettings])
  return sums.includes('rental_') && [...ids.keys()].some((id) => sums.includes(`rental_${id}`))
}

type ByHouse<Entry> = Readonly<Record<string, Entry>>

/** Entries stand under the successor from then on. Where it has one of its own, they are joined; else both stay. */
function leadEntries<Entry>(
  all: ByHouse<Entry>,
  successors: ReadonlyMap<string, string>,
  join?: (there: Entry, added: Entry) => Entry,
): ByHouse<Entry> {
  const led = new Map(Object.entries(all))
  for (const [id, entry] of Object.entries(all)) {
    const to = successors.get(id)
    const there = to && led.get(to)
    if (!to || (there && !join)) continue
    led.delete(id)
    led.set(to, there && join ? join(there, entry) : entry)
  }
  return Object.keys(all).every((id) => led.has(id)) ? all : Object.fromEntries(led)
}

/** Another device may have led some of them there before. */
const joinRows = <Row extends { id: string }>(there: readonly Row[], added: readonly Row[]): Row[] => {
  const known = new Set(there.map(({ id }) => id))
  return [...there, ...added.filter(({ id }) => !known.has(id))]
}

/**
 * The order at a house that turned out to be two. Steps that were noted for one of them say nothing of gear that the other has
 * handed over: it has to come back all the same. Else the latest holds, as where two people note steps at the same time.
 */
function joinOrders(there: HouseOrder, added: HouseOrder): HouseOrder {
  const steps = joinRows(there.steps, added.steps)
  const isLedAlready = steps.length < there.steps.length + added.steps.length
  const out = isLedAlready ? undefined : [there, added].find(isOrderOut)
  return { ...there, steps: out?.steps ?? steps }
}

/** The successor hands over the gear, or waits for what the other house has handed over. */
function withOrders(project: Project, successors: ReadonlyMap<string, string>): Project {
  const { providerPickupAppointments, houseOrders, pickupLists } = project
  return withFields(project, {
    providerPickupAppointments:
      providerPickupAppointments && leadEntries(providerPickupAppointments, successors),
    houseOrders: houseOrders && leadEntries(houseOrders, successors, joinOrders),
    pickupLists:
      pickupLists &&
      leadEntries(pickupLists, successors, (there, { items }) => ({
        ...there,
        items: joinRows(there.items, items),
      })),
  })
}

/** Everything in projects that names a house that went names its successor. */
export const leadToHouses = (
  projects: readonly Project[],
  successors: ReadonlyMap<string, string>,
): readonly Project[] =>
  projects.map((project) =>
    namesOneOf(project, successors)
      ? changeRows(
          mapReferences(
            withOrders(project, successors),
            projectsKind,
            'userRentalHouses',
            (id) => successors.get(id) ?? id,
          ),
          joinShares,
        )
      : project,
  )
