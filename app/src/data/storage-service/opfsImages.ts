import { localPicture } from '@/data/cloud-storage/pictureNames'
import { imageStorageService, isLocalImage } from '@/shared/services/imageStorageService'
import { isSafePrivatePath, readPrivateFile, writePrivateFile } from '@/shared/services/privateFiles'
import { storageNames } from '@/shared/services/storageNames'
import { atOnce } from '@/shared/utils/inSlices'

const referenceLength = '{OPFS}:'.length

/** The path that an image reference names; null when it leads out of the private files or into the backups. */
export function pathOfReference(reference: string): string | null {
  const path = isLocalImage(reference) ? reference.slice(referenceLength) : ''
  const isBackup = path.toLowerCase().startsWith(`${storageNames.folders.backups}/`)
  return isSafePrivatePath(path) && !isBackup ? path : null
}

const lookedAtInStep = 200

/** What names each file on the device in a value: its reference, or its address in the cloud. One project may hold 10,000 texts. */
export function* referenceSteps(value: unknown): Generator<void, Map<string, string>> {
  const found = new Map<string, string>()
  const waiting = [value]
  for (let count = 1; waiting.length; count++) {
    const next = waiting.pop()
    if (typeof next === 'string') {
      const local = isLocalImage(next) ? next : localPicture(next)
      if (local) found.set(local, next)
    } else if (Array.isArray(next)) {
      for (const entry of next) waiting.push(entry)
    }
    // A list of the values of each would soon be garbage, which the browser stops the page to collect.
    else if (typeof next === 'object') {
      for (const key in next) waiting.push(next[key as keyof typeof next])
    }
    if (count % lookedAtInStep === 0) yield
  }
  return found
}

/** Every image reference in a value, each once. */
export const collectOpfsReferences = (value: unknown): Set<string> =>
  new Set(atOnce(referenceSteps(value)).keys())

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
