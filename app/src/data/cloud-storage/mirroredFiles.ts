import { getCurrentUid } from '@/data/auth'
import { fetchAnswer } from '@/data/backendClient'
import { hasPrivateFiles } from '@/data/persistence'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import {
  deletePrivateFile,
  deletePrivateFolder,
  readStoredFile,
  writePrivateFile,
} from '@/shared/services/privateFiles'
import { storageNames } from '@/shared/services/storageNames'
import { cloudStorageService } from './index'
import { removeCloudFolder } from './removeFromCloud'

export const mirrorUploadKind = 'mirrored-file-upload'
export const mirrorRemovalKind = 'mirrored-file-delete'

export interface MirrorUpload {
  bucket: string
  /** Among the private files. */
  path: string
  target: string
}

/** Deletes one file in the cloud, as soon as the server can be had. */
export const removeCloudFile = async (bucket: string, target: string): Promise<void> => {
  await enqueueSideEffect(mirrorRemovalKind, { bucket, target })
}

/** The private bucket of each folder. */
const buckets = {
  [storageNames.folders.damageReports]: 'damage-report-photos',
  [storageNames.folders.subrentals]: 'subrental-documents',
  [storageNames.folders.conditionSheets]: 'condition-sheets',
} as const

const start = '{OPFS}:'
const isName = (part: string | undefined): part is string => /^[\w-][\w.-]*$/.test(part ?? '')

/**
 * Files that records name, as "{OPFS}:<folder>/<record>/<file>". Each lies on this device, and with the person's id in
 * place of the folder in a private bucket: whatever reads private files finds it there from their other devices.
 */
export function mirroredFiles(folder: keyof typeof buckets) {
  const bucket = buckets[folder]
  /** The private file that a record names. Records come from other devices: they reach nothing but this folder. */
  const pathOf = (reference: unknown): string | null => {
    if (typeof reference !== 'string' || !reference.startsWith(start)) return null
    const path = reference.slice(start.length)
    return partsOf(path) && path
  }
  const partsOf = (path: string): [record: string, file: string] | null => {
    const [root, record, file, ...rest] = path.split('/')
    return root === folder && isName(record) && isName(file) && !rest.length ? [record, file] : null
  }
  return {
    bucket,
    pathOf,
    async keep(recordId: string, fileName: string, file: Blob): Promise<string> {
      const path = `${folder}/${recordId}/${fileName}`
      if (!partsOf(path)) throw new Error(`Not a name for a file: "${path}"`)
      await writePrivateFile(path, file)
      return start + path
    },
    async drop(reference: unknown): Promise<void> {
      const path = pathOf(reference)
      if (path) await deletePrivateFile(path)
    },
    /** Sends a file to the cloud, as soon as that can be had. Answers its path there; null without an account. */
    async send(reference: unknown): Promise<string | null> {
      const path = pathOf(reference)
      const uid = getCurrentUid()
      const parts = partsOf(path ?? '')
      const isHere = path && (await readStoredFile(path))
      if (!parts || !isHere || !uid) return null
      const target = `${uid}/${parts.join('/')}`
      await enqueueSideEffect(mirrorUploadKind, {
        bucket,
        path: path as string,
        target,
      } satisfies MirrorUpload)
      return target
    },
    /** Removes a file here and in the cloud. */
    async remove(reference: unknown): Promise<void> {
      const parts = partsOf(pathOf(reference) ?? '')
      const uid = getCurrentUid()
      await this.drop(reference)
      if (parts && uid) await removeCloudFile(bucket, `${uid}/${parts.join('/')}`)
    },
    /** All files of a record, here and unless another device sees to that in the cloud. */
    async forget(recordId: string, { isHereOnly = false } = {}): Promise<void> {
      if (!isName(recordId)) return
      if (await hasPrivateFiles()) await deletePrivateFolder(`${folder}/${recordId}`)
      const uid = getCurrentUid()
      if (uid && !isHereOnly) await removeCloudFolder(bucket, `${uid}/${recordId}`)
    },
  }
}

/** Where a private file lies in the person's cloud; null for what is not mirrored there. */
export function mirrorPlaceOf(path: string, uid: string): { bucket: string; name: string } | null {
  const [folder = '', ...rest] = path.split('/')
  const bucket = Object.entries(buckets).find(([known]) => known === folder)?.[1]
  return bucket && rest.length === 2 && rest.every(isName)
    ? { bucket, name: `${uid}/${rest.join('/')}` }
    : null
}

/** A file that the person has added on another device. */
export async function findMirroredFile(path: string): Promise<Blob | null> {
  const uid = getCurrentUid()
  const place = uid && mirrorPlaceOf(path, uid)
  if (!place) return null
  const address = await cloudStorageService.getSignedUrl(place.bucket, place.name)
  const response = address ? await fetchAnswer(address) : null
  return response?.ok ? response.blob() : null
}
