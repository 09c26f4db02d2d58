import type { CloudBackups } from '@/data/storage-service/cloudBackups'
import type { SyncVault } from '../syncPorts'
import { projectOfBackup } from './projectOfBackup'
import { sealLists } from './sealBackup'
import { syncBackupStorage } from './syncBackupStorage'

/** Keeps copies of single projects in the cloud. While their secrets can't be encrypted, none is uploaded. */
export const createCloudBackups = (vault: SyncVault): CloudBackups => ({
  async uploadProject(uid, projectId, backup) {
    if (vault.getForm() === undefined) await vault.refresh()
    if (!vault.getForm()) return false
    const content = { type: 'project-auto', ...(await sealLists(vault, backup)) }
    await syncBackupStorage.uploadBackup(uid, `project-auto-${projectId}-${Date.now()}`, content)
    return true
  },
  async readTimes(uid) {
    const times: Record<string, number> = {}
    for (const { name, created_at } of await syncBackupStorage.listBackups(uid)) {
      const project = projectOfBackup(name)
      if (project) times[project] ??= Date.parse(created_at)
    }
    return times
  },
})
