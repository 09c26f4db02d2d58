import { applyCrewDedupe, planCrewDedupe } from '@/data/contacts'
import { mapRecords } from '@/shared/utils/shape'
import type { AppState, Project } from '@/types'
import readProject from '../records/readers/projects'
import type { Migration } from './index'

/** Crews once got some people twice, as when a project was shared back and forth. */
export const migrateProjectCrewDedupe = (state: AppState): Partial<AppState> => ({
  projects: mapRecords<Project>(state.projects, (stored) => {
    const project = readProject(stored) // a damaged row keeps nothing out
    const ops = planCrewDedupe(project.crew)
    return ops.length ? applyCrewDedupe(project, ops) : stored
  }),
})

export default { version: 253, migrate: migrateProjectCrewDedupe } satisfies Migration
