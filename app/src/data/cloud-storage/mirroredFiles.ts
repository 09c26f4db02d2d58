import { getCurrentUid } from '@/data/auth'
import { hasPrivateFiles } from '@/data/persistence'
import { deletePrivateFile, deletePrivateFolder, writePrivateFile } from '@/shared/services/privateFiles'
import { cloudStorageService } from './index'
import { removeCloudFolder } from './removeFromCloud'

const start = '{OPFS}:'
const isName = (part: string | undefined): part is string => /^[\w-][\w.-]*$/.test(part ?? '')

/**
 * Files that records name, as "{OPFS}:<folder>/<record>/<file>". Each lies on this device, and with the person's id in
 * place of the folder in a private bucket: whatever reads private files finds it there from their other devices.
 */
export function mirroredFiles(folder: string, bucket: string) {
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
    cloudPathOf(reference: unknown, uid: string): string | null {
      const parts = partsOf(pathOf(reference) ?? '')
      return parts && `${uid}/${parts.join('/')}`
    },
    /** From the cloud, for `findFile` of `companions.ts`. */
    async find(path: string): Promise<Blob | null> {
      const [parts, uid] = [partsOf(path), getCurrentUid()]
      if (!parts || !uid) return null
      const address = await cloudStorageService.getSignedUrl(bucket, `${uid}/${parts.join('/')}`)
      const response = address ? await fetch(address) : null
      return response?.ok ? response.blob() : null
    },
    async drop(reference: unknown): Promise<void> {
      const path = pathOf(reference)
      if (path) await deletePrivateFile(path)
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
