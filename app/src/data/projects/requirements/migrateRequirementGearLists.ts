/*
 * Rebuilds the gear lists of projects whose requirements imply gear and returns all projects with
 * the number changed. Changed ones are first queued for syncing one after another, then the whole
 * list is saved in a single call. A rejected queue entry or save is logged and does not stop the
 * run.
 */
import { reportWarn } from '@/shared/services/logger'
import { nowIso } from '@/shared/utils/plain'
import type { DeviceCatalog, Project } from '@/types'
import { regeneratePackageGear } from '../cameras/cameraPackageGearSync'

interface ChangeQueue {
  enqueueChange(type: string, id: string, payload: unknown): Promise<unknown>
}

/**
 * One lens, storage medium or matte box filter is enough; other projects skip the rebuild.
 */
const impliesGear = ({ projectRequirements, settings }: Project) =>
  !!projectRequirements?.lenses?.selectedLenses?.length ||
  !!settings?.cameraPackages?.some(
    (entry) => entry?.storageMedia?.length || entry?.matteboxFilter?.filters?.length,
  )

/**
 * Brings the gear lists of older projects in line with their requirements, once. `save` keeps the changed list;
 * when it fails the projects are brought in line again at the next start.
 */
export async function migrateRequirementGearLists(
  projects: readonly Project[],
  syncEngine?: ChangeQueue | null,
  deviceCatalog: DeviceCatalog | null = null,
  save?: (projects: Project[]) => Promise<unknown>,
): Promise<{ migratedCount: number; updatedProjects: readonly Project[] }> {
  if (!Array.isArray(projects)) return { migratedCount: 0, updatedProjects: projects }
  const changed: Project[] = []
  const updatedProjects = (projects as Project[]).map((project) => {
    const { categories } = impliesGear(project) ? regeneratePackageGear({ project, deviceCatalog }) : project
    // Compares references, not contents: a new array with equal rows would still count as a
    // change, set `lastEdited` and be queued.
    if (categories === project.categories) return project
    const next = { ...project, categories, lastEdited: nowIso() }
    changed.push(next)
    return next
  })
  const source = 'migrateRequirementGearLists'
  for (const { id, categories } of changed) {
    if (id) {
      // Catching inside the loop lets the remaining projects be queued after one fails.
      await syncEngine?.enqueueChange('projects', id, { categories }).catch((error: unknown) => {
        reportWarn({ message: `The gear list of ${id} could not be queued`, error, source })
      })
    }
  }
  if (changed.length) {
    // Receives unchanged projects too, in their original order.
    await save?.(updatedProjects).catch((error: unknown) => {
      reportWarn({ message: 'Regenerated gear lists could not be saved', error, source })
    })
  }
  return { migratedCount: changed.length, updatedProjects }
}
