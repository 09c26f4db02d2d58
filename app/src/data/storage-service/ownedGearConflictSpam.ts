import { notificationCenterService } from '@/data/notifications'
import { syncBackupStorage } from '@/data/sync/cloud-backups/syncBackupStorage'
import { reportError, reportInfo } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { parseConflictBackupName } from './conflictSafetyBackups'

const source = 'ownedGearConflictSpam'
const doneKey = 'cleanup.ownedGearConflicts'
const batchSize = 100
const failed = (what: string, error: unknown) =>
  reportError({ message: `Owned-gear conflict-backup cleanup: ${what} failed`, error, source })

async function deleteFiles(uid: string): Promise<number> {
  const files = await syncBackupStorage.listBackups(uid).catch((error: unknown) => {
    failed('listBackups', error)
    return []
  })
  const names = files
    .map(({ name }) => name)
    .filter((name) => parseConflictBackupName(name).type === 'ownedGear')
  let deleted = 0
  for (let start = 0; start < names.length; start += batchSize) {
    const batch = names.slice(start, start + batchSize)
    await syncBackupStorage.deleteBackups(uid, batch).then(
      () => {
        deleted += batch.length
      },
      (error) => failed(`deleteBackups batch ${start / batchSize + 1}`, error),
    )
  }
  return deleted
}

async function deleteNotifications(): Promise<number> {
  const all = await notificationCenterService
    .getAllNotifications({ includeArchived: true })
    .catch((error: unknown) => {
      failed('getAllNotifications', error)
      return []
    })
  const found = all.filter(
    ({ title, message, metadata }) =>
      title === 'Conflict Backup Created' &&
      (metadata.entityType === 'ownedGear' || /\bownedGear\//.test(message)),
  )
  const results = await Promise.all(found.map(({ id }) => notificationCenterService.deleteNotification(id)))
  return results.filter(Boolean).length
}

/** An older version took every look at own gear for a conflict, and left thousands of copies and messages. Once. */
export async function cleanupOwnedGearConflictSpam(uid: string) {
  if (!uid || getSetting<number>(doneKey, 0) === 1)
    return { skipped: true, filesDeleted: 0, notificationsDeleted: 0 }
  const [filesDeleted, notificationsDeleted] = await Promise.all([deleteFiles(uid), deleteNotifications()])
  setSetting(doneKey, 1)
  const message = `Owned-gear conflict-backup cleanup: deleted ${filesDeleted} backup file(s) and ${notificationsDeleted} notification(s)`
  reportInfo({ message, source })
  return { skipped: false, filesDeleted, notificationsDeleted }
}
