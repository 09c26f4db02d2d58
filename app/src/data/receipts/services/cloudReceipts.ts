import { getCurrentUid } from '@/data/auth'
import { loadBackendClient, needBackendClient } from '@/data/backendClient'
import { uploadFile } from '@/data/cloud-storage/uploadFile'
import { receiptNameOf } from '../receiptPaths'

/** Holds <owner>/<file>. */
export const receiptBucket = 'receipts'

/** A receipt that the person has added on another device, or that somebody else has handed in. */
export async function findCloudReceipt(path: string, uid = getCurrentUid()): Promise<Blob | null> {
  const name = receiptNameOf(path)
  if (!name || !uid) return null
  const client = await loadBackendClient()
  // Another receipt may have taken its place under the same name, and browsers keep the one before for an hour.
  const answer = await client?.storage
    .from(receiptBucket)
    .download(`${uid}/${name}`, {}, { cache: 'no-cache' })
  return answer?.data ?? null
}

/** Sends a receipt at once: those who may read it shouldn't wait for the next sync. */
export async function sendReceipt(
  name: string,
  file: Blob,
  uid: string,
  contentType = file.type,
): Promise<void> {
  const files = (await needBackendClient()).storage.from(receiptBucket)
  const { error } = await uploadFile(files, `${uid}/${name}`, file, { contentType, upsert: true })
  if (error) throw error
}
