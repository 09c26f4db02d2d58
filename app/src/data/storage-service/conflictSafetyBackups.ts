import { readFromOpfsFile, writeCompressedOpfsFile } from '@/data/persistence'
import { backupExtension } from '@/data/sync/cloud-backups/encodeBackupBody'
import { sealEntity } from '@/data/sync/cloud-backups/sealBackup'
import { syncBackupStorage } from '@/data/sync/cloud-backups/syncBackupStorage'
import type { SyncVault } from '@/data/sync/syncPorts'
import { eventBus } from '@/shared/services/eventBus'
import { reportError, reportInfo } from '@/shared/services/logger'
import { nowIso } from '@/shared/utils/plain'

const source = 'storageService'

type ConflictSide = 'local' | 'remote' | 'base'

export interface ParsedConflictBackup {
  type: string
  entityId: string | null
  source: ConflictSide | null
  timestamp: string | null
}

export function parseConflictBackupName(name: string): ParsedConflictBackup {
  const [, type, entityId, side, timestamp] =
    /^backup_conflict_([A-Za-z0-9-]+)_([A-Za-z0-9-]+)_(local|remote|base)_(.+?)\.json(?:\.gz)?$/.exec(name) ??
    []
  if (!type || !entityId || !timestamp)
    return { type: 'unknown', entityId: null, source: null, timestamp: null }
  return { type, entityId, source: side as ConflictSide, timestamp }
}

const fileNameOf = (type: string, id: string, side: ConflictSide, timestamp: string) =>
  `conflict_${type}_${encodeURIComponent(id)}_${side}_${timestamp}.json.gz`

/** Names the copies of one conflict. */
export const conflictTime = (): string => nowIso().replace(/[:.]/g, '-')

/** The name that a copy has in the cloud. */
export const conflictCopyName = (type: string, id: string, side: ConflictSide, timestamp: string): string =>
  `backup_conflict_${type}_${id}_${side}_${timestamp}${backupExtension()}`

/** The copy with this name of the cloud, where this device has made it; null anywhere else. */
export async function readConflictFile(name: string): Promise<unknown> {
  const { type, entityId, source: side, timestamp } = parseConflictBackupName(name)
  if (!entityId || !side || !timestamp) return null
  return (await readFromOpfsFile(fileNameOf(type, entityId, side, timestamp)))?.payload ?? null
}

interface ConflictVersions extends Record<ConflictSide, unknown> {
  type: string
  id: string
  /** Whether somebody has read of the conflict already. */
  isTold?: boolean
  timestamp?: string
}

/** Keeps both versions of a record, and what they had in common, here and in the cloud. Never rejects. */
export async function createConflictSafetyBackups(
  vault: SyncVault,
  uid: string,
  { type, id, local, remote, base, isTold = false, timestamp = conflictTime() }: ConflictVersions,
): Promise<void> {
  const versions = Object.entries({ local, remote, base }).filter(([, version]) => version)
  const names = versions.map(([side]) => `backup_conflict_${type}_${id}_${side}_${timestamp}`)
  reportInfo({ message: `Creating safety backups: ${names.join(', ')}`, source })
  const results = await Promise.allSettled(
    versions.flatMap(([side, version], index) => {
      const sealed = sealEntity(vault, type, version)
      const onDevice = async () => {
        const fileName = fileNameOf(type, id, side as ConflictSide, timestamp)
        if (!(await writeCompressedOpfsFile(fileName, await sealed)))
          throw new Error('The device keeps no files')
      }
      const inCloud = async () =>
        syncBackupStorage.uploadBackup(uid, names[index] as string, {
          type,
          id,
          source: side,
          data: await sealed,
        })
      return [onDevice(), inCloud()]
    }),
  )
  const failed = results.filter((result) => result.status === 'rejected')
  if (failed.length) {
    reportError({
      message: `${failed.length} conflict backup op(s) failed`,
      error: failed[0]?.reason,
      source,
    })
  } else reportInfo({ message: 'Conflict safety backups saved (local + cloud)', source })
  if (!isTold)
    eventBus.publish('sync:conflict-backup-created', { type, id, timestamp, hasBase: Boolean(base) })
}
