import { useMemo } from 'react'
import { type OffloadStatus, validateOffload, validateTransferSession } from '@/data/data-management'
import { type Offload, offloads } from '@/data/records/offloads'
import { type TransferSession, transferSessions } from '@/data/records/transferSessions'
import { nowIso } from '@/shared/utils/plain'
import { addRecord, createPartIndex, getRecords, type Step, updateRecord, useRecords } from '../records'
import { expectValid } from './expectValid'

type Made = { id: string; createdAt?: string }
const byAge = (a: Made, b: Made) => {
  if ((a.createdAt ?? '') < (b.createdAt ?? '')) return -1
  if ((a.createdAt ?? '') > (b.createdAt ?? '')) return 1
  if (a.id < b.id) return -1
  return 1
}

const sessionIndex = createPartIndex(transferSessions, {
  groupOf: ({ shootingDayId }) => shootingDayId ?? '',
  order: byAge,
})
const offloadIndex = createPartIndex(offloads, {
  groupOf: ({ transferSessionId }) => transferSessionId,
  order: byAge,
})

/** The sessions of a shooting day. Those from before there were any are under the empty text. */
export const getTransferSessions = sessionIndex.get
export const useTransferSessions = sessionIndex.use
/** The copied cards of a session. */
export const getOffloads = offloadIndex.get

/** The copied cards of several sessions, the latest last: each computer may have begun one for the same day. */
export const getOffloadsOf = (sessions: readonly Pick<TransferSession, 'id'>[]): Offload[] =>
  sessions.flatMap(({ id }) => getOffloads(id)).sort(byAge)

/** The same, and hears of each change. */
export function useOffloadsOf(sessions: readonly TransferSession[]): readonly Offload[] {
  const all = useRecords(offloads)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the index reads the same records
  return useMemo(() => getOffloadsOf(sessions), [sessions, all])
}

/** Whether cards were copied while this drive was there. */
export const hasBeenCopiedTo = (handleId: string): boolean =>
  getRecords(transferSessions).some(
    ({ id, drives }) => drives.some((drive) => drive.handleId === handleId) && getOffloads(id).length > 0,
  )

/** Copies are no steps to undo: their files stay on the drives. */
const apart: Step = { isAutomatic: true }

export const addTransferSession = (fields: Omit<TransferSession, 'id'>): TransferSession =>
  addRecord(transferSessions, { createdAt: nowIso(), ...fields }, apart)

export const updateTransferSession = (id: string, patch: Partial<Omit<TransferSession, 'id'>>) =>
  updateRecord(
    transferSessions,
    id,
    (session): TransferSession => expectValid({ ...session, ...patch }, validateTransferSession),
    apart,
  )

export type NewOffload = Pick<
  Offload,
  'transferSessionId' | 'kind' | 'cameraLetter' | 'cardLabel' | 'reelNumber'
> &
  Partial<Omit<Offload, 'id'>>

export function addOffload(fields: NewOffload): Offload {
  const now = nowIso()
  return addRecord(
    offloads,
    {
      sourcePath: null,
      destinationPaths: [],
      status: 'pending' as OffloadStatus,
      bytesCopied: 0,
      totalBytes: 0,
      sdrManifestId: null,
      startedAt: null,
      completedAt: null,
      verificationIssues: [],
      createdAt: now,
      updatedAt: now,
      deletedAt: null,
      ...fields,
    },
    apart,
  )
}

export const updateOffload = (id: string, patch: Partial<Omit<Offload, 'id'>>): Offload | undefined =>
  updateRecord(
    offloads,
    id,
    (offload): Offload => expectValid({ ...offload, ...patch }, validateOffload),
    apart,
  )
