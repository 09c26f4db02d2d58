import { loadRecords, receivedRecords } from '@/core/records'
import { parseConflictBackupName, readConflictFile } from '@/data/storage-service/conflictSafetyBackups'
import { findKind } from '@/data/sync'
import { syncBackupStorage } from '@/data/sync/cloud-backups'
import type { SyncedKind } from '@/data/sync/syncedKinds'
import { isRecord } from '@/shared/utils/plain'
import { normalizeCloudBackupEntity, openValue } from './restoreCloudBackup'

/** A record as one side had it before a conflict, beside what stands now. */
export interface ConflictCopy {
  kind: SyncedKind
  copy: Record<string, unknown>
  current: Record<string, unknown> | undefined
}

/** The device that made the copy has it too, and needs no network. Answers null where it is nowhere any more. */
export async function readConflictCopy(uid: string, name: string): Promise<ConflictCopy | null> {
  const { type } = parseConflictBackupName(name)
  const kind = findKind(type)
  if (!kind) return null
  const stored =
    (await readConflictFile(name)) ?? (await syncBackupStorage.downloadCloudBackup(uid, name)).data
  const copy = normalizeCloudBackupEntity(type, await openValue(stored, uid))
  if (!isRecord(copy)) return null
  if (kind.shape === 'list') await loadRecords(kind)
  const current = receivedRecords.read(kind.key, String(copy.id ?? ''))
  return { kind, copy, current: current as ConflictCopy['current'] }
}
