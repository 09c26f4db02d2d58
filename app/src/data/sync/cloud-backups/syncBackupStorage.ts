import { consentMirror } from '@/data/auth'
import { needBackendClient } from '@/data/backendClient'
import { reportWarn } from '@/shared/services/logger'
import { pause } from '@/shared/utils/pause'
import { classifySyncError } from '../outbox/classifySyncError'
import { decodeBackupBody, encodeBackupBody } from './encodeBackupBody'

export interface CloudBackupEntry {
  name: string
  created_at: string
}

const pageSize = 100
const mostPages = 50
const attempts = 3
const retryMs = 1000

const openBucket = async () => (await needBackendClient()).storage.from('backups')

/** The files of one person in the cloud. */
export const syncBackupStorage = {
  /** Uploads a backup as it is: whatever is sensitive in it has to be encrypted before. */
  async uploadBackup(
    uid: string,
    name: string,
    content: { type: string; id?: string; source?: string; data?: unknown },
  ): Promise<void> {
    if (consentMirror.get().status !== 'granted') throw new Error('consent_required')
    const { extension, contentType, body } = await encodeBackupBody(content)
    const file = new Blob([body], { type: contentType })
    const { error } = await (await openBucket()).upload(`${uid}/${name}${extension}`, file, { contentType })
    if (error) throw error
  },

  /** Lists a person's backups, the newest first. */
  async listBackups(uid: string): Promise<CloudBackupEntry[]> {
    const bucket = await openBucket()
    const found: CloudBackupEntry[] = []
    for (let page = 0; page < mostPages; page++) {
      const { data, error } = await bucket.list(uid, {
        limit: pageSize,
        offset: page * pageSize,
        sortBy: { column: 'created_at', order: 'desc' },
      })
      if (error) throw error
      found.push(...data.map(({ name, created_at }) => ({ name, created_at: created_at ?? '' })))
      if (data.length < pageSize) return found
    }
    reportWarn({
      message: `listBackups hit the ${mostPages}-page ceiling (${found.length} files) — retention may be lagging`,
      source: 'syncBackupStorage.listBackups',
    })
    return found
  },

  async deleteBackups(uid: string, names: readonly string[]): Promise<void> {
    if (!names.length) return
    const { error } = await (await openBucket()).remove(names.map((name) => `${uid}/${name}`))
    if (error) throw error
  },

  async downloadCloudBackup(uid: string, name: string) {
    const bucket = await openBucket()
    for (let attempt = 1; ; attempt++) {
      const { data, error } = await bucket.download(`${uid}/${name}`)
      if (!error) return decodeBackupBody(name, data)
      if (attempt === attempts || classifySyncError(error).kind !== 'transient') throw error
      await pause(retryMs * 2 ** (attempt - 1))
    }
  },
}
