/*
 * Downloads one backup, opens its values and packs them as a file. A project-auto backup keeps its
 * entries under their own keys, while any other type stands for a single record, which is filed
 * under the key of its kind and marked as a full backup.
 */
import { STORAGE_VERSION } from '@/data/schema'
import { packBackup } from '@/data/storage-service/packBackup'
import { findKind } from '@/data/sync'
import { syncBackupStorage } from '@/data/sync/cloud-backups'
import { normalizeCloudBackupEntity, openValue } from './restoreCloudBackup'

/** A copy from the cloud as a file that any device reads. Rejects while records in it are locked. */
export async function packCloudBackup(
  uid: string,
  { name, created_at: createdAt }: { name: string; created_at: string },
): Promise<File> {
  const { type, ...content } = await syncBackupStorage.downloadCloudBackup(uid, name)
  // A date that can't be parsed gives NaN, and the current time takes its place.
  const time = Date.parse(createdAt) || Date.now()
  if (type === 'project-auto') {
    // Only lists are opened, other values pass as they are. If one list fails to open, the whole
    // call rejects and no partial file is made.
    const opened = await Promise.all(
      Object.entries(content).map(async ([key, value]) => [
        key,
        Array.isArray(value) ? await openValue(value, uid) : value,
      ]),
    )
    const backupMeta = { type, createdAt }
    return packBackup({ savedBy: uid, backupMeta, ...Object.fromEntries(opened) }, time)
  }
  const kind = findKind(type)
  if (!kind) throw new Error(`Nothing here is a ${type}`)
  const record = normalizeCloudBackupEntity(type, await openValue(content.data, uid))
  // A kind with the shape of a list gets its record as a list of one, any other kind the bare
  // record.
  return packBackup(
    {
      version: STORAGE_VERSION,
      savedBy: uid,
      backupMeta: { type: 'full', createdAt },
      [kind.key]: kind.shape === 'list' ? [record] : record,
    },
    time,
  )
}
