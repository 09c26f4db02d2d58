import { eventBus } from '@/shared/services/eventBus'
import { generateId } from '@/shared/utils/generateId'
import { toPendingUploadRef } from '../pendingUploads'
import type { PendingUpload, SideEffect } from '../syncDatabase'
import { syncDb } from '../syncDb'
import { syncEngineState } from '../syncEngineState'
import type { StorageUploadPayload } from './uploadToBucket'

const mostBytes = 25 * 1024 * 1024
const mostUploads = 50

export interface EffectOptions {
  clientToken?: string
}

export interface StorageUpload {
  blob: Blob
  bucket: string
  path: string
  options?: object
  /** For how many seconds the address of the file holds; without it the address is public, and lasts. */
  signedUrlExpiresIn?: number
}

type Stores = ('sideEffects' | 'pendingUploads')[]
const write = async (stores: Stores) => (await syncDb.open()).transaction(stores, 'readwrite')
type Transaction = Awaited<ReturnType<typeof write>>

async function addEffect(
  transaction: Transaction,
  kind: string,
  payload: unknown,
  clientToken = generateId(),
) {
  const store = transaction.objectStore('sideEffects')
  const last = await store.openKeyCursor(null, 'prev')
  const id = (last?.key ?? 0) + 1
  const { currentUserUid: uid } = syncEngineState
  const effect = {
    id,
    kind,
    payload,
    clientToken,
    retryCount: 0,
    lastAttempt: null,
    createdAt: Date.now(),
    uid,
  }
  await store.put(effect, id)
  return { id, clientToken }
}

/** Queues work for the backend. It is delivered as soon as that can be reached, also after a restart. */
export async function enqueueSideEffect(kind: string, payload: unknown, { clientToken }: EffectOptions = {}) {
  if (!kind) throw new Error('enqueueSideEffect: kind required')
  const transaction = await write(['sideEffects'])
  const queued = await addEffect(transaction, kind, payload, clientToken)
  await transaction.done
  eventBus.publish('sync:side-effects-queued')
  return queued
}

/** Reads a file, and refuses what is none or too large before anything is written. */
async function readFile(blob: Blob | undefined): Promise<ArrayBuffer> {
  if (!Number.isFinite(blob?.size)) throw new Error('enqueuePendingUpload: blob is required')
  const { size } = blob as Blob
  if (size > mostBytes) throw new Error(`enqueuePendingUpload: blob ${size} bytes exceeds cap ${mostBytes}`)
  return (blob as Blob).arrayBuffer()
}

async function enqueuePendingUpload(
  transaction: Transaction,
  upload: Omit<PendingUpload, 'blobKey' | 'createdAt' | 'size'>,
) {
  const store = transaction.objectStore('pendingUploads')
  const count = await store.count()
  if (count >= mostUploads)
    throw new Error(`enqueuePendingUpload: queue full (${count} pending, cap ${mostUploads})`)
  const blobKey = generateId()
  const size = upload.blob.byteLength
  await store.put({ ...upload, blobKey, size, createdAt: Date.now() }, blobKey)
  return { blobKey, size }
}

const typeOf = (blob: Blob, contentType?: string) => contentType || blob.type || 'application/octet-stream'

/**
 * Keeps a file on the device until it is in the cloud. The record that shows it stores `reference` as its address,
 * with `pendingBlobKey` and `pendingClientToken`; the lasting address takes their place.
 */
export async function enqueueStorageUpload({
  blob,
  bucket,
  path,
  options = {},
  signedUrlExpiresIn = 0,
}: StorageUpload) {
  if (!blob) throw new Error('enqueueStorageUpload: blob is required')
  if (!bucket || !path) throw new Error('enqueueStorageUpload: bucket and path are required')
  const bytes = await readFile(blob)
  // A file without its order would stay for ever, an order without its file could never be carried out.
  const transaction = await write(['sideEffects', 'pendingUploads'])
  const { blobKey } = await enqueuePendingUpload(transaction, {
    blob: bytes,
    contentType: typeOf(blob),
    bucket,
    path,
  })
  const payload: StorageUploadPayload = { blobKey, bucket, path, options, signedUrlExpiresIn }
  const { id: sideEffectId, clientToken } = await addEffect(transaction, 'storage-upload', payload)
  await transaction.done
  eventBus.publish('sync:side-effects-queued')
  const localUrl = typeof URL.createObjectURL === 'function' ? URL.createObjectURL(blob) : ''
  return { blobKey, sideEffectId, clientToken, localUrl, reference: toPendingUploadRef(blobKey) }
}

/** Forgets files that wait to be sent to a folder which is being deleted. */
export async function dropUploads(bucket: string, folder: string): Promise<void> {
  const transaction = await write(['sideEffects', 'pendingUploads'])
  const effects = transaction.objectStore('sideEffects')
  for (const { id, kind, payload } of await effects.getAll()) {
    if (kind !== 'storage-upload') continue
    const upload = payload as StorageUploadPayload
    if (upload.bucket !== bucket || !upload.path.startsWith(`${folder}/`)) continue
    await effects.delete(id)
    await transaction.objectStore('pendingUploads').delete(upload.blobKey)
  }
  await transaction.done
}

/** Lists the work that waits, the oldest first. */
export const listSideEffects = async (kind?: string): Promise<SideEffect[]> =>
  (await (await syncDb.open()).getAll('sideEffects')).filter((effect) => !kind || effect.kind === kind)
