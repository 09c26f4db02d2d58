import { getRecords } from '@/core/records'
import { listNamedFiles } from '@/core/records/fetchFiles'
import { consentMirror, signOutHere } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { projects } from '@/data/records/projects'
import { resetAfterBackup } from '@/data/storage-service/factoryReset'
import { SYNC_STATUS, syncEngine, syncEngineState } from '@/data/sync'
import { createOutbox } from '@/data/sync/outbox/outbox'
import { outboxDeadletter } from '@/data/sync/outbox/outboxDeadletter'
import { listSideEffects } from '@/data/sync/side-effects/queue'
import { syncDb } from '@/data/sync/syncDb'
import { reportInfo } from '@/shared/services/logger'
import { readStoredFile } from '@/shared/services/privateFiles'
import { storageNames } from '@/shared/services/storageNames'
import { storageService } from './boot/loadAppState'
import { downloadBackup } from './boot/storageActions'
import { readSentFiles } from './connectProjectFiles'

interface CloudFile {
  name: string
  size: number | null
}

/** "owner/project/plan.pdf" is found by "project/plan.pdf", and by "plan.pdf": each kind of file has its own folders. */
function bySuffix(files: readonly CloudFile[]): Map<string, CloudFile> {
  const found = new Map<string, CloudFile>()
  for (const file of files) {
    const parts = file.name.split('/')
    for (const index of parts.keys()) found.set(parts.slice(index).join('/'), file)
  }
  return found
}

/** Whether the cloud has each file of this device. Nobody else knows: what counts files counts only what it has seen. */
async function areFilesInCloud(uid: string): Promise<boolean> {
  const client = await loadBackendClient()
  if (!client) return false
  const { data } = await client.rpc('list_my_files').throwOnError()
  const inCloud = bySuffix(data as CloudFile[])
  // Files of shared projects may have been sent by somebody else.
  const sent = new Set(
    (await Promise.all(getRecords(projects).map(({ id }) => readSentFiles(uid, id)))).flat(),
  )
  for (const { path } of await listNamedFiles()) {
    const stored = sent.has(path) ? null : await readStoredFile(path)
    if (!stored) continue
    const copy = inCloud.get(path.slice(path.indexOf('/') + 1))
    // Another receipt may have taken the place of the one that was sent.
    const isReceipt = path.startsWith(`${storageNames.folders.receipts}/`)
    if (!copy || (isReceipt && copy.size !== stored.size)) return false
  }
  return true
}

/** Counts also what sync doesn't speak of as pending: records that are locked here, and those that the server refuses. */
async function hasUnsent(): Promise<boolean> {
  await storageService.settle() // only what is saved is queued
  const effects = (await listSideEffects()).filter(({ resolvedUrl }) => !resolvedUrl)
  return effects.length + (await createOutbox(syncDb).count()) + (await outboxDeadletter.count()) > 0
}

async function isAllInCloud(): Promise<boolean> {
  const { currentUserUid: uid, pendingCount } = syncEngineState
  const isSynced = syncEngine.getStatus() === SYNC_STATUS.SYNCED && pendingCount === 0
  if (!uid || !isSynced || consentMirror.get().status !== 'granted') return false
  try {
    return !(await hasUnsent()) && (await areFilesInCloud(uid))
  } catch (error) {
    reportInfo({ message: 'A backup is saved first', error, source: 'removeDeviceData' })
    return false
  }
}

/** Signs out and wipes this device. Answers false when the person cancelled the backup of what lies only here. */
export async function removeDeviceData(): Promise<boolean> {
  const result = await resetAfterBackup({
    saveBackup: async () => (await isAllInCloud()) || downloadBackup(),
    endSession: signOutHere,
    reset: storageService.factoryReset,
  })
  return result === 'done'
}
