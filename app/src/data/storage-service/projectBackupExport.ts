import { reportError } from '@/shared/services/logger'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { Project } from '@/types'

/** Saves a project of another account as a file before it leaves this device; answers whether it was saved. */
export async function downloadProjectBackup(project: Project): Promise<boolean> {
  if (!project?.id || typeof project.id !== 'string' || typeof Blob === 'undefined') return false
  try {
    const name = (project.name || project.id).replace(/[^\p{L}\p{N}._-]+/gu, '_')
    const time = new Date().toISOString().replace(/[:.]/g, '-')
    const file = new Blob([JSON.stringify(project, null, 2)], { type: 'application/json' })
    return (await saveFile(file, `kelvora-foreign-account-backup_${name}_${time}.json`)).status === 'saved'
  } catch (error) {
    reportError({
      message: `downloadProjectBackup failed for ${project.id}`,
      error,
      source: 'projectBackupExport.downloadProjectBackup',
    })
    return false
  }
}
