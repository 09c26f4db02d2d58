import { createEmptyState } from '@/data/createEmptyState'
import { normalizePayload } from '@/data/normalize'
import { takeSnapshot, withKeptVersion, withVersionBack } from '@/data/projects'
import type { Project, ProjectSnapshot, ProjectVersion } from '@/types'
import { updateProject } from './projectStore'

/** Keeps a project as it is: from now on changes are shown against this state. */
export const keepVersion = (projectId: string, actionDescription: string): Project | undefined =>
  updateProject(projectId, withKeptVersion, { actionDescription })

/** Brings a version into the shape that every stored project has: an older Kelvora may have kept it. */
function inShape(snapshot: ProjectSnapshot): ProjectSnapshot {
  const { projects } = normalizePayload({
    ...createEmptyState(),
    projects: [{ id: 'version', name: '', ...structuredClone(snapshot) } as Project],
  })
  // Other settings, such as its insurance, got defaults there that must not replace those of the project.
  const { categories, temporaryGear, settings, projectRequirements } = takeSnapshot(projects[0] as Project)
  return {
    categories,
    ...(snapshot.temporaryGear && { temporaryGear }),
    ...(snapshot.settings && { settings }),
    ...(snapshot.projectRequirements && { projectRequirements }),
  }
}

/** The gear of a kept version again. What was there until now is a version too. */
export function backToVersion(
  projectId: string,
  { snapshot }: ProjectVersion,
  actionDescription: string,
): Project | undefined {
  if (!snapshot) return undefined
  const gear = inShape(snapshot)
  return updateProject(projectId, (project) => withVersionBack(project, gear), { actionDescription })
}
