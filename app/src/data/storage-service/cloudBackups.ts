import { reportInfo, reportWarn } from '@/shared/services/logger'
import { withBackupJobs } from './backupWorker'
import { loadCloudBackupLedger, noteCloudBackup, saveCloudBackupLedger } from './projectBackupLedger'
import type { BackupPayload } from './projectBackups'

/** Where the backups of single projects go once somebody is signed in. */
export interface CloudBackups {
  /** Answers whether the backup arrived. */
  uploadProject(userId: string, projectId: string, backup: BackupPayload): Promise<boolean>
  /** When the newest backup of each project arrived there, from whatever device. */
  readTimes(userId: string): Promise<Readonly<Record<string, number>>>
}

const uploadsPerCycle = 10

/** The person whose projects were all in the cloud after the last cycle. */
let settledFor: string | null = null

/**
 * Uploads the projects that differ from their last confirmed upload; the overflow waits for the next cycle. Without
 * changes since the last one there is nothing to look for.
 */
export async function uploadChangedProjects(
  cloud: CloudBackups,
  userId: string,
  getUserId: () => string | null,
  hasChanges: boolean,
): Promise<void> {
  if (!hasChanges && settledFor === userId) return
  settledFor = null
  const { hashes } = await loadCloudBackupLedger(userId)
  // A device that has just fetched everything need not send it back.
  const times = Object.keys(hashes).length ? {} : await cloud.readTimes(userId)
  const { changed, known, waiting } = await withBackupJobs((jobs) =>
    jobs.findChangedProjects({ ...hashes }, uploadsPerCycle, times),
  )
  for (const { projectId, hash } of known) noteCloudBackup(userId, projectId, hash)
  let arrived = 0
  for (const { projectId, hash, backup } of changed) {
    if (getUserId() !== userId) return
    try {
      const hasArrived = await cloud.uploadProject(userId, projectId, backup)
      if (!hasArrived || getUserId() !== userId) continue
      noteCloudBackup(userId, projectId, hash)
      arrived += 1
    } catch (error) {
      reportWarn({
        message: `The cloud backup of project ${projectId} failed`,
        error,
        source: 'cloudBackups.uploadChangedProjects',
      })
    }
  }
  if (waiting) {
    reportInfo({
      message: `${waiting} changed project(s) wait for the next cloud backup`,
      source: 'cloudBackups.uploadChangedProjects',
    })
  }
  if (!waiting && arrived === changed.length) settledFor = userId
  await saveCloudBackupLedger()
}
