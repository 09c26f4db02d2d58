import { loadBackendClient } from '@/data/backendClient'
import type { SharedDocument } from '@/data/records/sharedDocuments'
import { enqueueSideEffect, enqueueStorageUpload } from '@/data/sync/side-effects/queue'
import { readPendingUpload } from '@/data/sync/side-effects/readPendingUpload'
import { reportWarn } from '@/shared/services/logger'
import { generateId } from '@/shared/utils/generateId'
import { endingOf } from './fileKinds'
import { removeStagedFile, type StagedFile } from './shareStaging'

export const inboxBucket = 'share-inbox'

type Deferred = Partial<StagedFile> & { blob?: Blob | null }

export const toSharedDocument = (
  { id, name, mimeType, size, receivedAt, blob }: Deferred,
  overrides: Partial<
    Pick<
      SharedDocument,
      'id' | 'attachmentPath' | 'attachmentBlobKey' | 'attachmentUrl' | 'pendingClientToken'
    >
  > = {},
): SharedDocument => ({
  id: id || generateId(),
  name: name || 'shared-file',
  mimeType: mimeType || blob?.type || 'application/octet-stream',
  size: size ?? blob?.size ?? 0,
  receivedAt: receivedAt ?? Date.now(),
  attachmentPath: null,
  attachmentBlobKey: null,
  attachmentUrl: null,
  ...overrides,
})

interface DeferOptions {
  uid?: string | null | undefined
  /** Changes the newest list, and settles once that is kept on the device. */
  setSharedDocuments?: (
    update: (documents: readonly SharedDocument[]) => SharedDocument[],
  ) => Promise<void> | void
  removeStaged?: (id: string) => Promise<void>
  enqueue?: typeof enqueueStorageUpload
}

/** Moves files into the inbox of all the person's devices. Without an account they stay staged on this one. */
export async function deferToInbox(
  files: readonly Deferred[],
  { uid, setSharedDocuments, removeStaged = removeStagedFile, enqueue = enqueueStorageUpload }: DeferOptions,
): Promise<{ deferred: number }> {
  if (!uid || !setSharedDocuments) return { deferred: 0 }
  const added: SharedDocument[] = []
  const staged: string[] = []
  for (const file of files) {
    if (!file.blob) continue
    const id = file.id || generateId()
    const attachmentPath = `${uid}/${id}.${endingOf(file.name ?? '', file.mimeType || file.blob.type)}`
    try {
      const { blobKey, reference, clientToken } = await enqueue({
        blob: file.blob,
        bucket: inboxBucket,
        path: attachmentPath,
      })
      added.push(
        toSharedDocument(file, {
          id,
          attachmentPath,
          attachmentBlobKey: blobKey,
          attachmentUrl: reference,
          pendingClientToken: clientToken,
        }),
      )
      if (file.id) staged.push(file.id)
    } catch (error) {
      reportWarn({ message: 'A shared file stays on this device', error, source: 'deferToInbox' })
    }
  }
  if (!added.length) return { deferred: 0 }
  const ids = new Set(added.map(({ id }) => id))
  // The entries are kept before the files leave their place: whoever closes the application between loses nothing.
  await setSharedDocuments((latest) => [...latest.filter(({ id }) => !ids.has(id)), ...added])
  for (const id of staged) await removeStaged(id)
  return { deferred: added.length }
}

/** The bytes of an entry, from this device or from the cloud; null where they can't be had now. */
export async function readSharedDocument({
  attachmentBlobKey,
  attachmentPath,
}: SharedDocument): Promise<Blob | null> {
  const waiting = attachmentBlobKey ? await readPendingUpload(attachmentBlobKey) : null
  if (waiting || !attachmentPath) return waiting
  const client = await loadBackendClient()
  if (!client) return null
  const { data, error } = await client.storage.from(inboxBucket).download(attachmentPath)
  if (error)
    reportWarn({ message: 'A shared file could not be fetched', error, source: 'readSharedDocument' })
  return data ?? null
}

/** The entry leaves the list at once, its bytes as soon as the server can be had. */
export async function deleteInboxFile({ attachmentPath }: SharedDocument): Promise<void> {
  if (attachmentPath) await enqueueSideEffect('share-inbox-delete', { path: attachmentPath })
}
