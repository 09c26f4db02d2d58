import type { Exactly } from '@/core/records'
import type { KnownState, Project } from '@/types'
import { getAppState } from '../state'
import { type ProjectWriteOptions, updateProject } from './projectStore'

/**
 * What a gear list belongs to. Whoever shows or edits the list asks its holder, and looks for no project: a template
 * has the same list.
 */
export interface GearHolder {
  id: string
  /** Reads it out of a state: the same object until something of it changes. */
  readFrom: (state: KnownState) => Project | undefined
  /** As it is now, for code outside components. */
  find: () => Project | undefined
  /** Applies a copy-on-write updater; answers the holder as it is afterwards. */
  update: <Result extends Project>(
    updater: (current: Project) => Exactly<Project, Result>,
    options?: ProjectWriteOptions,
  ) => Project | undefined
}

export function projectHolder(projectId: string): GearHolder {
  const readFrom: GearHolder['readFrom'] = ({ projects }) => projects.find(({ id }) => id === projectId)
  return {
    id: projectId,
    readFrom,
    find: () => readFrom(getAppState()),
    update: (updater, options) => updateProject(projectId, updater, options),
  }
}
