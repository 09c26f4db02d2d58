import { getAppState } from '@/core/state'
import { startAuth } from '@/data/auth'
import { photosOf } from '@/data/owned-gear'
import { isLocalImage } from '@/shared/services/imageStorageService'

/** Photos that were taken without an account, or when too many waited, go to the cloud now. */
export default async function sendWaitingPhotos(): Promise<void> {
  if (
    !getAppState().ownedGear.some((item) => photosOf(item).some(({ photo_url }) => isLocalImage(photo_url)))
  )
    return
  await startAuth()
  const { sendGearPhotos } = await import('@/core/owned-gear/photos')
  await sendGearPhotos()
}
