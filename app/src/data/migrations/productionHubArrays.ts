import { isRecord } from '@/shared/utils/plain'
import type { AppState, OpenRecord, Project } from '@/types'
import { list, mapList, recordsAsList, withFields } from '../normalizers/shape'
import type { Migration } from './index'

export const PRODUCTION_HUB_ARRAYS_VERSION = 251

const snapshotLists = ['crew', 'locations', 'hotels', 'vehicles', 'gearList']

function completeCallSheet(sheet: OpenRecord): OpenRecord {
  if (!isRecord(sheet) || !isRecord(sheet.snapshot)) return sheet
  const stored: OpenRecord = sheet.snapshot
  const snapshot = withFields(
    stored,
    Object.fromEntries(snapshotLists.map((key) => [key, list(stored[key])])),
  )
  return snapshot === stored ? sheet : { ...sheet, snapshot }
}

const completeProject = (project: Project): Project =>
  isRecord(project)
    ? {
        ...project,
        productionHub: {
          ...(isRecord(project.productionHub) ? project.productionHub : {}),
          hotels: list(isRecord(project.productionHub) ? project.productionHub.hotels : []),
        },
        transportation: list(project.transportation),
        callSheets: mapList(list<OpenRecord>(recordsAsList(project.callSheets)), completeCallSheet),
      }
    : project

export const migrateProductionHubArrays = ({ projects }: AppState): Partial<AppState> =>
  Array.isArray(projects) ? { projects: projects.map(completeProject) } : {}

export default {
  version: PRODUCTION_HUB_ARRAYS_VERSION,
  migrate: migrateProductionHubArrays,
} satisfies Migration
