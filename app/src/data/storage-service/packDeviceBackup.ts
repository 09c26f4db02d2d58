import { getCurrentUid } from '@/data/auth'
import { packBackup } from './packBackup'
import { type Decrypt, loadDeviceBackup, openBackup } from './restore'

/** An automatic backup of this device as a file; null when it is gone. Rejects while records in it are locked. */
export async function packDeviceBackup(storageKey: string, decrypt: Decrypt | null): Promise<File | null> {
  const { payload } = await loadDeviceBackup(storageKey)
  if (!payload) return null
  const plain = await openBackup(payload, decrypt)
  const type = plain.backupMeta?.type ?? 'full'
  const time = Date.parse(plain.backupMeta?.createdAt ?? plain.lastSaved ?? '') || Date.now()
  const backupMeta = { ...plain.backupMeta, type, createdAt: new Date(time).toISOString() }
  return packBackup({ savedBy: getCurrentUid() ?? undefined, ...plain, backupMeta }, time)
}
