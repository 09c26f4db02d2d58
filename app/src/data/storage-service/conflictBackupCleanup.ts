import { deleteBackupFile, listBackupFiles } from '@/data/persistence'
import { projectOfBackup } from '@/data/sync/cloud-backups/projectOfBackup'
import { syncBackupStorage } from '@/data/sync/cloud-backups/syncBackupStorage'
import { reportError, reportInfo } from '@/shared/services/logger'
import type { BackupsRemoval } from './companions'

const source = 'conflictBackupCleanup'
const hourMs = 3_600_000
const batchSize = 100

/** Answers 0 after a failure: what stays is tried again the next time. */
async function counting(failure: string, work: () => Promise<number>): Promise<number> {
  try {
    return await work()
  } catch (error) {
    reportError({ message: failure, error, source })
    return 0
  }
}

async function deleteFromCloud(uid: string, names: readonly string[]) {
  for (let start = 0; start < names.length; start += batchSize)
    await syncBackupStorage.deleteBackups(uid, names.slice(start, start + batchSize))
}

/** The time in the name of such a file on the device, in milliseconds; NaN for all others. */
function timeOf(fileName: string): number {
  const time = /^conflict_.+_(\d{4}-\d\d-\d\dT)(\d\d)-(\d\d)-(\d\d)-(\d+Z)\.json\.gz$/.exec(fileName)
  return time ? Date.parse(`${time[1]}${time[2]}:${time[3]}:${time[4]}.${time[5]}`) : Number.NaN
}

export const cleanupLocalConflictBackups = (days = 30): Promise<number> =>
  counting('Failed to clean up conflict backups', async () => {
    const oldest = Date.now() - days * 24 * hourMs
    const expired = (await listBackupFiles()).filter((name) => timeOf(name) < oldest)
    await Promise.all(expired.map(deleteBackupFile))
    if (expired.length)
      reportInfo({ message: `Cleaned up ${expired.length} expired conflict backup(s)`, source })
    return expired.length
  })

/** For how many days people can have such copies kept in the cloud. */
export const conflictCopyDays = [30, 90, 180, 365]

/** Another device may have stored anything: only what is offered counts, or a wrong number would delete them all. */
export const readConflictCopyDays = (stored: unknown): number =>
  conflictCopyDays.find((days) => days === stored) ?? 90

export const cleanupCloudConflictBackups = (uid: string, days = 90): Promise<number> =>
  counting('Failed to clean up cloud conflict backups', async () => {
    if (!uid) return 0
    const oldest = Date.now() - days * 24 * hourMs
    const names = (await syncBackupStorage.listBackups(uid))
      .filter(
        ({ name, created_at }) => name.startsWith('backup_conflict_') && Date.parse(created_at) < oldest,
      )
      .map(({ name }) => name)
    await deleteFromCloud(uid, names)
    if (names.length)
      reportInfo({ message: `Cleaned up ${names.length} expired cloud conflict backup(s)`, source })
    return names.length
  })

/** Removes the backups of a project that was deleted for good. */
export async function removeCloudBackups({ uid, projectId, records }: BackupsRemoval): Promise<void> {
  const starts = records.map((record) => `backup_conflict_${record}_`)
  const names = (await syncBackupStorage.listBackups(uid)).map(({ name }) => name)
  await deleteFromCloud(
    uid,
    names.filter(
      (name) => projectOfBackup(name) === projectId || starts.some((start) => name.startsWith(start)),
    ),
  )
}

/** Removes old backups. The newest one of each project that lives stays, however old. */
export const cleanupCloudAutoBackups = (
  uid: string,
  hours = 24,
  liveProjects: ReadonlySet<string> = new Set(),
): Promise<number> =>
  counting('Failed to clean up cloud auto-backups', async () => {
    if (!uid) return 0
    const oldest = Date.now() - hours * hourMs
    const files = (await syncBackupStorage.listBackups(uid)).flatMap(({ name, created_at }) => {
      const project = projectOfBackup(name)
      const time = Date.parse(created_at)
      return project && !Number.isNaN(time) ? [{ name, project, time }] : []
    })
    const isOrphan = ({ project }: { project: string }) => liveProjects.size > 0 && !liveProjects.has(project)
    const newest = new Map<string, { name: string; time: number }>()
    for (const file of files) {
      if (!isOrphan(file) && file.time > (newest.get(file.project)?.time ?? Number.NEGATIVE_INFINITY))
        newest.set(file.project, file)
    }
    const expired = files.filter(
      ({ name, project, time }) => time < oldest && newest.get(project)?.name !== name,
    )
    await deleteFromCloud(
      uid,
      expired.map(({ name }) => name),
    )
    const orphans = expired.filter(isOrphan).length
    if (expired.length) {
      reportInfo({
        message: `Cleaned up ${expired.length} expired cloud auto-backup(s) (${files.length - expired.length} retained${orphans ? `, ${orphans} of them orphaned by a deleted project` : ''})`,
        source,
      })
    }
    return expired.length
  })
