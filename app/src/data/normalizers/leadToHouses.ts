import { mapReferences } from '@/data/mapReferences'
import { projects as projectsKind } from '@/data/records/projects'
import { changeRows, joinShares } from '@/data/rental-houses'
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

/** Entries stand under the successor from then on. Where it has one of its own, both stay. */
function leadEntries(
  all: Readonly<Record<string, unknown>>,
  successors: ReadonlyMap<string, string>,
): Readonly<Record<string, unknown>> {
  const taken = new Set(Object.keys(all))
  const entries = Object.entries(all).map(([id, entry]) => {
    const to = successors.get(id)
    if (!to || taken.has(to)) return [id, entry] as const
    taken.add(to)
    return [to, entry] as const
  })
  return entries.some(([id]) => !Object.hasOwn(all, id)) ? Object.fromEntries(entries) : all
}

/** The successor hands over the gear, or waits for what the other house has handed over. */
function withOrders(project: Project, successors: ReadonlyMap<string, string>): Project {
  let led = project
  for (const field of keptByHouse) {
    const all = project[field]
    const entries = all && leadEntries(all, successors)
    if (entries !== all) led = { ...led, [field]: entries }
  }
  return led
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
