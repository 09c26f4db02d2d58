import { mapReferences } from '@/data/mapReferences'
import { projects as projectsKind } from '@/data/records/projects'
import { changeRows, joinShares } from '@/data/rental-houses'
import type { Project } from '@/types'

/** Everything in projects that names a house names the one to which `resolve` leads. */
export const leadToHouses = (
  projects: readonly Project[],
  resolve: (id: string) => string,
): readonly Project[] =>
  projects.map((project) => {
    const next = mapReferences(project, projectsKind, 'userRentalHouses', resolve)
    return next === project ? project : changeRows(next, joinShares)
  })
