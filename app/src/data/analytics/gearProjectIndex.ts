import { isLiveProject, ownedUnitsOfRow } from '@/data/projects'
import type { Category, Project } from '@/types'

/** The projects that use an owned item, each once; both lists are in the same order. */
export interface GearProjects {
  projectIds: string[]
  projectNames: string[]
}

export type GearProjectIndex = ReadonlyMap<string, GearProjects>

/** The owned items that a project's permanent gear list needs: canceled rows stay at home. */
export function ownedItemsIn({ categories, gear_list }: Project & { gear_list?: Category[] }): Set<string> {
  const items = (categories ?? gear_list ?? []).flatMap((category) => category.items)
  return new Set(items.flatMap(ownedUnitsOfRow).map(([id]) => id))
}

export function buildGearProjectIndex(projects: readonly Project[] = []): GearProjectIndex {
  const index = new Map<string, GearProjects>()
  for (const project of projects.filter(isLiveProject)) {
    for (const gearId of ownedItemsIn(project)) {
      const entry = index.get(gearId) ?? { projectIds: [], projectNames: [] }
      entry.projectIds.push(project.id)
      entry.projectNames.push(project.name || 'Untitled')
      index.set(gearId, entry)
    }
  }
  return index
}

export const getGearProjects = (gearId: string, index: GearProjectIndex): GearProjects =>
  index.get(gearId) ?? { projectIds: [], projectNames: [] }

export const countGearProjects = (gearId: string, index: GearProjectIndex): number =>
  getGearProjects(gearId, index).projectIds.length
