import { applyCrewDedupe, planCrewDedupe } from '@/data/contacts'
import { list, mapList } from '@/shared/utils/shape'
import type { AppState } from '@/types'
import type { Migration } from './index'

/** Crews once got some people twice, as when a project was shared back and forth. */
export const migrateProjectCrewDedupe = (state: AppState): Partial<AppState> => ({
  projects: mapList(list(state.projects), (project) =>
    applyCrewDedupe(project, planCrewDedupe(project?.crew)),
  ),
})

export default { version: 253, migrate: migrateProjectCrewDedupe } satisfies Migration
