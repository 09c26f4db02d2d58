import { toIsoDay } from '@/shared/utils/dates'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { withBackupJobs } from './backupWorker'
import { fetchReferencedFiles } from './fetchReferencedFiles'
import { type BackupPayload, isProjectBackup } from './projectBackups'

/** The backup holds records that only the encryption password opens. */
export class LockedBackupError extends Error {}

/** A backup that the application keeps by itself as a file that every device reads, with its pictures and receipts. */
export async function packBackup(payload: BackupPayload, time = Date.now()): Promise<File> {
  await fetchReferencedFiles(payload)
  const content = await withBackupJobs((jobs) => jobs.zipProject(payload))
  const project = isProjectBackup(payload) && payload.projects?.[0]
  const name = project ? toSafeFileName(project.name ?? '', 'project') : 'kelvora-backup'
  return new File([content], `${name}_${toIsoDay(new Date(time))}.zip`, { type: content.type })
}
