import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import type { EntityRecord, OpenRecord } from '@/types'

interface DataManagementSet {
  dataProjects: EntityRecord[]
  shootingDays: EntityRecord[]
  transferSessions: EntityRecord[]
  offloads: EntityRecord[]
}

const recordsOf = (value: unknown): EntityRecord[] =>
  Array.isArray(value) ? value.filter((entry): entry is EntityRecord => isRecord(entry)) : []

/** Copies the data-management records of one project for another, with new ids and their links in order. */
export function copyDataManagementRecords(
  data: OpenRecord,
  sourceProjectId: string,
  targetProjectId: string,
): DataManagementSet {
  const newIds = new Map<unknown, string>()
  const copy = (record: EntityRecord, links: Partial<EntityRecord>): EntityRecord => {
    const id = generateId()
    newIds.set(record.id, id)
    return { ...record, ...links, id }
  }
  const dataProjects = recordsOf(data.dataProjects)
    .filter(({ dashboardProjectId }) => dashboardProjectId === sourceProjectId)
    .map((record) => copy(record, { dashboardProjectId: targetProjectId }))
  const shootingDays = recordsOf(data.shootingDays)
    .filter(({ dataProjectId }) => newIds.has(dataProjectId))
    .map((record) => copy(record, { dataProjectId: newIds.get(record.dataProjectId) }))
  const transferSessions = recordsOf(data.transferSessions)
    .filter(({ shootingDayId, projectId }) => newIds.has(shootingDayId) || projectId === sourceProjectId)
    .map((record) =>
      copy(record, {
        shootingDayId: newIds.get(record.shootingDayId) ?? null,
        projectId: record.projectId === sourceProjectId ? targetProjectId : record.projectId,
      }),
    )
  const offloads = recordsOf(data.offloads)
    .filter(({ transferSessionId }) => newIds.has(transferSessionId))
    .map((record) => copy(record, { transferSessionId: newIds.get(record.transferSessionId) }))
  return { dataProjects, shootingDays, transferSessions, offloads }
}
