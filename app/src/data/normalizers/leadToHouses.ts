import { mapReferences } from '@/data/mapReferences'
import { projects as projectsKind } from '@/data/records/projects'
import { changeRows, joinShares } from '@/data/rental-houses'
import type { Project } from '@/types'

/** Looks quickly: following all references of 200 large projects takes a second, and few name a house that went. */
function namesOneOf({ categories, temporaryGear, ...project }: Project, ids: ReadonlyMap<string, string>) {
  if (Object.keys(project.providerPickupAppointments ?? {}).some((id) => ids.has(id))) return true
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

/** Gear is picked up at the successor. Where something was agreed there too, all appointments stay. */
function withPickups(project: Project, successors: ReadonlyMap<string, string>): Project {
  const { providerPickupAppointments: all = {} } = project
  const taken = new Set(Object.keys(all))
  const entries = Object.entries(all).map(([id, appointment]) => {
    const to = successors.get(id)
    if (!to || taken.has(to)) return [id, appointment] as const
    taken.add(to)
    return [to, appointment] as const
  })
  return entries.some(([id]) => !Object.hasOwn(all, id))
    ? { ...project, providerPickupAppointments: Object.fromEntries(entries) }
    : project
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
            withPickups(project, successors),
            projectsKind,
            'userRentalHouses',
            (id) => successors.get(id) ?? id,
          ),
          joinShares,
        )
      : project,
  )
