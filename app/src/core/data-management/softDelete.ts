import type { RecordList, ShortList } from '@/data/recordKind'
import { dataProjects } from '@/data/records/dataProjects'
import { offloads } from '@/data/records/offloads'
import { type ShootingDay, shootingDays } from '@/data/records/shootingDays'
import { transferSessions } from '@/data/records/transferSessions'
import { takeDownReport } from '@/data/shooting-reports/services/takeDownReport'
import { reportError } from '@/shared/services/logger'
import { nowIso } from '@/shared/utils/plain'
import { getRecord, getRecords, inOneStep, type Step, updateRecord } from '../records'
import { getShootingDays } from './shootingDays'
import { getOffloads, getTransferSessions } from './transfers'

interface DeleteOptions extends Step {
  /** Time that records which are deleted together share: by it a restored one finds what went with it. */
  deletedAt?: string
}

type Deletable = { id: string; deletedAt?: string | null }

const mark = <T extends Deletable>(
  kind: RecordList<T>,
  id: string,
  { deletedAt = nowIso(), ...step }: DeleteOptions,
) => updateRecord(kind, id, (record) => ({ ...record, deletedAt }) as never, { isAutomatic: true, ...step })

interface Level<T> {
  parentId: string
  listChildren: (parentId: string) => readonly T[]
  deleteChild: (child: T) => void
  source: string
  message: string
  detailOf: (child: T) => Record<string, string>
}

/** Deletes what is below a record. A child that fails doesn't keep the others. */
function cascade<T>({ parentId, listChildren, deleteChild, source, message, detailOf }: Level<T>): number {
  if (typeof parentId !== 'string' || !parentId) return 0
  let count = 0
  for (const child of listChildren(parentId)) {
    try {
      deleteChild(child)
      count += 1
    } catch (error) {
      reportError({ message, source: `cascade.${source}`, error, context: detailOf(child) })
    }
  }
  return count
}

export const cascadeSoftDeleteOffloadsForSession = (
  transferSessionId: string,
  options: DeleteOptions = {},
): number =>
  cascade({
    parentId: transferSessionId,
    listChildren: getOffloads,
    deleteChild: ({ id }) => mark(offloads, id, options),
    source: 'cascadeSoftDeleteOffloadsForSession',
    message: 'cascade: failed to soft-delete offload row',
    detailOf: ({ id }) => ({ offloadId: id, transferSessionId }),
  })

/** A session with the copies in it. */
function softDeleteSession(id: string, options: DeleteOptions) {
  mark(transferSessions, id, options)
  cascadeSoftDeleteOffloadsForSession(id, options)
}

export const cascadeSoftDeleteSessionsForShootingDay = (
  shootingDayId: string,
  options: DeleteOptions = {},
): number =>
  cascade({
    parentId: shootingDayId,
    listChildren: getTransferSessions,
    deleteChild: ({ id }) => softDeleteSession(id, options),
    source: 'cascadeSoftDeleteSessionsForShootingDay',
    message: 'cascade: failed to soft-delete transfer session row',
    detailOf: ({ id }) => ({ sessionId: id, shootingDayId }),
  })

function softDeleteDay(id: string, options: DeleteOptions) {
  const day = getRecord(shootingDays, id)
  if (day?.sentReport) {
    // Nobody could withdraw the report of a deleted day. A restored day begins without a link.
    updateRecord(shootingDays, id, { sentReport: null }, { isAutomatic: true })
    void takeDownReport(day)
  }
  mark(shootingDays, id, options)
  cascadeSoftDeleteSessionsForShootingDay(id, options)
}

export const cascadeSoftDeleteShootingDaysForDataProject = (
  dataProjectId: string,
  options: DeleteOptions = {},
): number =>
  cascade({
    parentId: dataProjectId,
    listChildren: getShootingDays,
    deleteChild: ({ id }) => softDeleteDay(id, options),
    source: 'cascadeSoftDeleteShootingDaysForDataProject',
    message: 'cascade: failed to soft-delete shooting day row',
    detailOf: ({ id }) => ({ dayId: id, dataProjectId }),
  })

/** What was deleted together comes back together by `restoreTransferSession` and the others below. */
const apart: Step = { isAutomatic: true }

const together = (work: (options: DeleteOptions) => void) =>
  inOneStep(() => work({ deletedAt: nowIso() }), apart)

export const deleteTransferSessions = (ids: readonly string[]) =>
  together((options) => {
    for (const id of ids) softDeleteSession(id, options)
  })

export const deleteShootingDay = (id: string) => together((options) => softDeleteDay(id, options))

export const deleteDataProject = (id: string) =>
  together((options) => {
    mark(dataProjects, id, options)
    cascadeSoftDeleteShootingDaysForDataProject(id, options)
  })

function bringBack<T extends Deletable>(kind: RecordList<T>, id: string | null | undefined): T | undefined {
  const record = id ? getRecord(kind, id) : undefined
  if (record?.deletedAt) {
    updateRecord(kind, record.id, (current) => ({ ...current, deletedAt: null }) as never, {
      isAutomatic: true,
    })
  }
  return record
}

/** Records below another one that were deleted together with it, not those that were deleted before. */
const wentWith = <T extends Deletable>(
  kind: ShortList<T>,
  { deletedAt }: Deletable,
  isBelow: (record: T) => boolean,
) => (deletedAt ? getRecords(kind).filter((record) => record.deletedAt === deletedAt && isBelow(record)) : [])

function restoreBelowSession(id: string) {
  const session = bringBack(transferSessions, id)
  if (!session) return
  for (const offload of wentWith(offloads, session, ({ transferSessionId }) => transferSessionId === id))
    bringBack(offloads, offload.id)
}

/** Brings a session back with its copies, and with the day and the production above it: alone nobody would find it. */
export const restoreTransferSession = (id: string) =>
  inOneStep(() => {
    restoreBelowSession(id)
    const day = bringBack(shootingDays, getRecord(transferSessions, id)?.shootingDayId)
    bringBack(dataProjects, day?.dataProjectId)
  }, apart)

/** Brings back what was copied on a day, and deleted together with it. */
function restoreSessionsOf(day: ShootingDay) {
  for (const session of wentWith(transferSessions, day, ({ shootingDayId }) => shootingDayId === day.id))
    restoreBelowSession(session.id)
}

function restoreBelowDay(id: string) {
  const day = bringBack(shootingDays, id)
  if (day) restoreSessionsOf(day)
}

/** Another device has gone on with days that were deleted here: their copies come back with them, and their production. */
export const restoreWithReturnedDays = (deleted: readonly ShootingDay[]) =>
  inOneStep(() => {
    for (const day of deleted) {
      restoreSessionsOf(day)
      bringBack(dataProjects, day.dataProjectId)
    }
  }, apart)

export const restoreShootingDay = (id: string) => inOneStep(() => restoreBelowDay(id), apart)

export const restoreDataProject = (id: string) =>
  inOneStep(() => {
    const dataProject = bringBack(dataProjects, id)
    if (!dataProject) return
    for (const day of wentWith(shootingDays, dataProject, ({ dataProjectId }) => dataProjectId === id))
      restoreBelowDay(day.id)
  }, apart)
