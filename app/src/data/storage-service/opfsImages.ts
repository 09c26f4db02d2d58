import { localPicture } from '@/data/cloud-storage/pictureNames'
import { imageStorageService, isLocalImage } from '@/shared/services/imageStorageService'
import { isSafePrivatePath, readPrivateFile, writePrivateFile } from '@/shared/services/privateFiles'
import { storageNames } from '@/shared/services/storageNames'
import { createBreather } from '@/shared/utils/inSlices'

const referenceLength = '{OPFS}:'.length

/** The path that an image reference names; null when it leads out of the private files or into the backups. */
export function pathOfReference(reference: string): string | null {
  const path = isLocalImage(reference) ? reference.slice(referenceLength) : ''
  const isBackup = path.toLowerCase().startsWith(`${storageNames.folders.backups}/`)
  return isSafePrivatePath(path) && !isBackup ? path : null
}

/** Every image reference in a value, each once. */
export function collectOpfsReferences(value: unknown, found = new Set<string>()): Set<string> {
  const local = typeof value === 'string' && (isLocalImage(value) ? value : localPicture(value))
  if (local) found.add(local)
  else if (typeof value === 'object' && value !== null)
    for (const entry of Object.values(value)) collectOpfsReferences(entry, found)
  return found
}

/** Brings files that lie in the cloud alone onto this device: the worker that packs them asks no server. */
export async function fetchReferencedFiles(state: object, signal?: AbortSignal): Promise<void> {
  const breathe = createBreather()
  const found = new Set<string>()
  for (const value of Object.values(state))
    for (const record of Array.isArray(value) ? value : [value]) {
      collectOpfsReferences(record, found)
      await breathe()
    }
  for (const reference of found) {
    signal?.throwIfAborted()
    const path = pathOfReference(reference)
    // What can't be had now is left out.
    if (path) await readPrivateFile(path.includes('/') ? path : `images/${path}`).catch(() => null)
  }
}

export async function readOpfsPath(reference: string): Promise<{ buffer: ArrayBuffer; fileName: string }> {
  const fileName = pathOfReference(reference)
  if (!fileName) throw new Error('Not an OPFS path')
  if (fileName.includes('/')) {
    const file = await readPrivateFile(fileName)
    if (!file) throw new Error('File not found')
    return { buffer: await file.arrayBuffer(), fileName }
  }
  const image = await imageStorageService.getImageBlob(reference)
  if (!image) throw new Error('File not found in legacy directory')
  return { buffer: image.buffer, fileName }
}

export async function writeOpfsPath(path: string, bytes: Uint8Array<ArrayBuffer>): Promise<void> {
  if (!path) throw new Error('Empty path')
  if (path.includes('/')) await writePrivateFile(path, new Blob([bytes]))
  else await imageStorageService.saveImageFromBuffer(path, bytes)
}
