import { isRecord } from '@/shared/utils/plain'
import { list } from '@/shared/utils/shape'
import type { AppState, Project } from '@/types'
import { readCallSheets } from '../records/project-sections/callSheets'
import { readProductionHub } from '../records/project-sections/productionHub'
import type { Migration } from './index'

export const PRODUCTION_HUB_ARRAYS_VERSION = 251

const completeProject = (project: Project): Project =>
  isRecord(project)
    ? {
        ...project,
        productionHub: readProductionHub(project.productionHub),
        transportation: list(project.transportation),
        callSheets: readCallSheets(project.callSheets),
      }
    : project

export const migrateProductionHubArrays = ({ projects }: AppState): Partial<AppState> =>
  Array.isArray(projects) ? { projects: projects.map(completeProject) } : {}

/** Gives older projects the lists of the production hub, of transport and call sheets. */
export default {
  version: PRODUCTION_HUB_ARRAYS_VERSION,
  migrate: migrateProductionHubArrays,
} satisfies Migration
