import type { SnapshotPart } from '@/data/collab'
import {
  type SharedBudget,
  toSharedBudget,
  toSharedProject,
  withSharedBudget,
  withSharedProject,
} from '@/data/collab/sharedForm'
import type { SharedProject } from '@/data/records/sharedProjects'
import { findKind } from '@/data/sync'
import { readData } from '@/data/sync/readData'
import type { Project } from '@/types'

/** What travels of a project by itself, and how it leaves a device's copy and returns there. */
interface ProjectPart {
  /** `common` is what the device and the server last agreed on. */
  take(project: Project, common: object | undefined): object
  put(project: Project, next: object): Project
  /** Brings received data of any age into the form that `take` gives. */
  read(data: object, schemaVersion: number | null): object
}

/** Received data in the shape of a device's copy. */
export function readProject(data: object, schemaVersion: number | null): Project {
  const kind = findKind('projects')
  return (kind ? readData(kind, data, schemaVersion) : data) as Project
}

/** The parts of a project that its member may see. */
export const partsOf = ({ canViewBudget }: SharedProject): SnapshotPart[] =>
  canViewBudget ? ['project', 'budget'] : ['project']

const forms = new WeakMap<Project, object>()

/** The project as others get it. Editing may leave out what reading adds, which would look like another edit. */
function takeShared(project: Project): object {
  const form = forms.get(project) ?? toSharedProject(readProject(project, null))
  if (Object.isFrozen(project)) forms.set(project, form)
  return form
}

export const projectParts: Readonly<Record<SnapshotPart, ProjectPart>> = {
  project: {
    take: takeShared,
    put: withSharedProject,
    read: (data, schemaVersion) => toSharedProject(readProject(data, schemaVersion)),
  },
  budget: {
    take: (project, common) => toSharedBudget(project, common as SharedBudget | undefined),
    put: withSharedBudget,
    read({ rates, ...money }: SharedBudget, schemaVersion) {
      const project = readProject({ id: 'budget', name: '', categories: [], ...money }, schemaVersion)
      return { ...toSharedBudget(project), ...(rates && { rates }) }
    },
  },
}
