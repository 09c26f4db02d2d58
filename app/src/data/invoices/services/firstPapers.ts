import { getCurrentUid } from '@/data/auth'
import { loadBackendClient, needBackendClient } from '@/data/backendClient'
import { removeCloudFile } from '@/data/cloud-storage/mirroredFiles'
import { uploadFile } from '@/data/cloud-storage/uploadFile'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { deletePrivateFile, readStoredFile, writePrivateFile } from '@/shared/services/privateFiles'

const bucket = 'invoice-papers'
export const paperUploadKind = 'invoice-paper-upload'

const placeOf = (id: string) => `invoices/${encodeURIComponent(id)}.pdf`
const cloudPlaceOf = (uid: string, id: string) => `${uid}/${encodeURIComponent(id)}.pdf`

/** Keeps the PDF that an invoice got with its number. Answers how the invoice names it. */
export async function keepFirstPaper(id: string, file: Blob): Promise<string> {
  await writePrivateFile(placeOf(id), file)
  if (getCurrentUid()) await enqueueSideEffect(paperUploadKind, { id })
  return `{OPFS}:${placeOf(id)}`
}

/** Where a private file lies in the person's cloud; null for what is no such paper. */
export function paperPlaceOf(path: string, uid: string): { bucket: string; name: string } | null {
  const name = /^invoices\/([^/]+\.pdf)$/.exec(path)?.[1]
  return name ? { bucket, name: `${uid}/${name}` } : null
}

/** One from another device of the person, by its place among the private files. */
export async function findFirstPaper(path: string): Promise<Blob | null> {
  const uid = getCurrentUid()
  const place = uid && paperPlaceOf(path, uid)
  if (!place || !navigator.onLine) return null
  const files = (await loadBackendClient())?.storage.from(place.bucket)
  const found = (await files?.download(place.name))?.data
  // An older version has sent empty files of pages that were closed too early.
  return found?.size ? found : null
}

/** The paper as it was first made, on each device of the person; null where neither this one nor the cloud has it. */
export async function readFirstPaper(id: string): Promise<Blob | null> {
  const stored = await readStoredFile(placeOf(id))
  const found = stored ? null : await findFirstPaper(placeOf(id))
  if (!found) return stored
  await writePrivateFile(placeOf(id), found)
  return found
}

const isThere = ({ message }: { message: string }) => /exists|duplicate/i.test(message)

/** The first one stands, whichever device comes later. */
export async function sendFirstPaper({ id }: { id: string }): Promise<void> {
  const file = await readStoredFile(placeOf(id))
  const uid = getCurrentUid()
  if (!file || !uid) return
  const files = (await needBackendClient()).storage.from(bucket)
  const { error } = await uploadFile(files, cloudPlaceOf(uid, id), file, { contentType: 'application/pdf' })
  if (error && !isThere(error)) throw error
}

/** Deletes a paper here and in the cloud, once the law no longer asks for it. */
export async function dropFirstPaper(id: string): Promise<void> {
  const uid = getCurrentUid()
  await deletePrivateFile(placeOf(id))
  if (uid) await removeCloudFile(bucket, cloudPlaceOf(uid, id))
}
