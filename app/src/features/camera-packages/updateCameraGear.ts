import { findProject, updateProject } from '@/core/projects'
import { type LeftRows, rowsThatLeft } from '@/data/projects'
import type { Project } from '@/types'

/** What changed cameras took off the gear lists since the page was opened, by project. */
const leftGear = new Map<string, LeftRows>()

/**
 * Changes a project and the gear that its cameras imply. Whoever chooses another device and then the first one again
 * finds its row as it was, with note, status and rental house.
 */
export function updateCameraGear(
  projectId: string,
  update: (project: Project, left: LeftRows) => Project,
  options?: Parameters<typeof updateProject>[2],
): void {
  const left = leftGear.get(projectId) ?? new Map()
  const before = findProject(projectId)
  const after = updateProject(projectId, (project) => update(project, left), options)
  if (before && after && before !== after)
    leftGear.set(projectId, new Map([...left, ...rowsThatLeft(before, after)]))
}
