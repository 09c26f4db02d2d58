import { findKind } from '@/data/sync'
import { sealEntity } from '@/data/sync/cloud-backups/sealBackup'
import { syncBackupStorage } from '@/data/sync/cloud-backups/syncBackupStorage'
import type { SyncVault } from '@/data/sync/syncPorts'
import { reportError } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { isRecord } from '@/shared/utils/plain'
import { parseConflictBackupName } from './conflictSafetyBackups'

const source = 'sealOlderCopies'
const doneKey = 'cleanup.readableCopies'

/** An older version kept copies of business details in the cloud that others could read. Writes them anew, once. */
export async function sealOlderCopies(uid: string, vault: SyncVault): Promise<void> {
  if (getSetting(doneKey, false) || !vault.getForm()) return
  try {
    const files = await syncBackupStorage.listBackups(uid)
    const names = files
      .map(({ name }) => name)
      .filter((name) => findKind(parseConflictBackupName(name).type)?.sensitiveFields)
    for (const name of names) {
      const copy = await syncBackupStorage.downloadCloudBackup(uid, name)
      const data = await sealEntity(vault, copy.type, copy.data)
      if (!isRecord(copy.data) || data === copy.data) continue
      await syncBackupStorage.uploadBackup(uid, `${name.replace(/\.json(\.gz)?$/, '')}-sealed`, {
        ...copy,
        data,
      })
      await syncBackupStorage.deleteBackups(uid, [name])
    }
    setSetting(doneKey, true)
  } catch (error) {
    // The next day goes on where this one ended.
    reportError({ message: 'Readable copies are still in the cloud', error, source })
  }
}
