import { loadBackendClient } from '@/data/backendClient'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { reportWarn } from '@/shared/services/logger'
import { localPicture } from './pictureNames'

const running = new Map<string, Promise<string | null>>()

async function fetchPicture(reference: string, bucket: string, path: string): Promise<string | null> {
  try {
    if (await imageStorageService.getImageFile(reference)) return reference
    const files = (await loadBackendClient())?.storage.from(bucket)
    const picture = (await files?.download(path))?.data
    if (!picture) return null
    return await imageStorageService.saveImageFromBuffer(reference, await picture.arrayBuffer())
  } catch (error) {
    reportWarn({ message: 'A photo is not on this device', error, source: 'keepPicture' })
    return null
  }
}

/**
 * The copy on this device of a photo or scan that lies in the cloud. It is fetched once: a lens keeps its photo on set,
 * where there is no network, and a contact after the cloud was left. Null for other addresses, and where it can't be had now.
 */
export async function keepPicture(address: string): Promise<string | null> {
  const reference = localPicture(address)
  const [, bucket, path] = /\/(gear-pictures|contact-pictures|contract-uploads)\/([^?]+)/.exec(address) ?? []
  if (!reference || !bucket || !path) return null
  const fetched = running.get(path) ?? fetchPicture(reference, bucket, decodeURIComponent(path))
  running.set(path, fetched)
  return fetched.finally(() => running.delete(path))
}
