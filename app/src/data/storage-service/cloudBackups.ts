import { reportInfo, reportWarn } from '@/shared/services/logger'
import { withBackupJobs } from './backupWorker'
import { loadCloudBackupLedger, noteCloudBackup, saveCloudBackupLedger } from './projectBackupLedger'
import type { BackupPayload } from './projectBackups'

/** Where the backups of single projects go once somebody is signed in. */
export interface CloudBackups {
  /** Answers whether the backup arrived. */
  uploadProject(userId: string, projectId: string, backup: BackupPayload): Promise<boolean>
}

const uploadsPerCycle = 10

/** Uploads the projects that differ from their last confirmed upload; the overflow waits for the next cycle. */
export async function uploadChangedProjects(
  cloud: CloudBackups,
  userId: string,
  getUserId: () => string | null,
): Promise<void> {
  const { hashes } = await loadCloudBackupLedger(userId)
  const { changed, waiting } = await withBackupJobs((jobs) =>
    jobs.findChangedProjects({ ...hashes }, uploadsPerCycle),
  )
  for (const { projectId, hash, backup } of changed) {
    if (getUserId() !== userId) return
    try {
      const hasArrived = await cloud.uploadProject(userId, projectId, backup)
      if (hasArrived && getUserId() === userId) noteCloudBackup(userId, projectId, hash)
    } catch (error) {
      reportWarn({
        message: `The cloud backup of project ${projectId} failed`,
        error,
        source: 'cloudBackups.uploadChangedProjects',
      })
    }
  }
  if (waiting)
    reportInfo({
      message: `${waiting} changed project(s) wait for the next cloud backup`,
      source: 'cloudBackups.uploadChangedProjects',
    })
  await saveCloudBackupLedger()
}
