import { deleteBackupFile, listBackupFiles } from '@/data/persistence'
import { getSetting, setSetting } from '@/shared/services/settings'
import { deleteCacheStorage, unregisterServiceWorkers } from './offlineCacheControl'

// The setting counts for this device alone: it is neither synced nor part of a backup.
const settingKey = 'offlineCaching'

/** Whether this device keeps the application for use without a network. */
export const isOfflineCachingOn = (): boolean => getSetting<unknown>(settingKey, true) !== false

/**
 * Switched off, the pages leave this device, with the backup files beside them; the user's data stays. Switched
 * on, they come back with the next load.
 */
export async function setOfflineCaching(isOn: boolean): Promise<void> {
  setSetting(settingKey, isOn)
  if (isOn) return
  await Promise.all([unregisterServiceWorkers(), deleteCacheStorage(), deleteDeviceBackups()])
}

async function deleteDeviceBackups(): Promise<void> {
  await Promise.allSettled((await listBackupFiles()).map(deleteBackupFile))
}
