import { loadBackendClient } from '@/data/backendClient'
import { imageStorageService } from '@/shared/services/imageStorageService'
import { reportWarn } from '@/shared/services/logger'
import { gearPictureBucket, localGearPicture } from './gearPictureNames'

const running = new Map<string, Promise<string | null>>()

async function fetchPicture(reference: string, path: string): Promise<string | null> {
  try {
    if (await imageStorageService.getImageFile(reference)) return reference
    const files = (await loadBackendClient())?.storage.from(gearPictureBucket)
    const picture = (await files?.download(path))?.data
    if (!picture) return null
    return await imageStorageService.saveImageFromBuffer(reference, await picture.arrayBuffer())
  } catch (error) {
    reportWarn({ message: 'A photo of own gear is not on this device', error, source: 'keepGearPicture' })
    return null
  }
}

/**
 * The copy on this device of a photo that lies in the cloud. It is fetched once: a lens keeps its photo on set, where
 * there is no network. Null for other addresses, and where it can't be had now.
 */
export async function keepGearPicture(address: string): Promise<string | null> {
  const reference = localGearPicture(address)
  const path = new RegExp(`/${gearPictureBucket}/([^?]+)`).exec(address)?.[1]
  if (!reference || !path) return null
  const fetched = running.get(path) ?? fetchPicture(reference, decodeURIComponent(path))
  running.set(path, fetched)
  return fetched.finally(() => running.delete(path))
}
