/*
 * Writes one project, renamed to the given text, into a numbered project backup and a safety copy,
 * then uploads a backup entry if somebody is signed in.
 */
import { getCurrentUid } from '@/data/auth'
import { writeCompressedOpfsFile } from '@/data/persistence'
import { syncBackupStorage } from '@/data/sync/cloud-backups'
import type { Example } from '../companions'
import { projectBackupName, safetyCopyName } from './backupFiles'

export const example: Example = async (project, text) => {
  const backup = { projects: [{ ...project, name: text }] }
  await writeCompressedOpfsFile(projectBackupName(project.id, 1), backup)
  await writeCompressedOpfsFile(safetyCopyName('pre-import', 1), backup)
  const uid = getCurrentUid()
  // Signed out, only the two local files exist.
  if (uid) await syncBackupStorage.uploadBackup(uid, `project-auto-${project.id}-1`, { type: 'project-auto' })
}
