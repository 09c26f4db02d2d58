import { getAppState } from '@/core/state'
import { whileSyncing } from '@/data/auth'
import { photosOf } from '@/data/owned-gear'
import { isLocalImage } from '@/shared/services/imageStorageService'

/** Photos that were taken without an account, or when too many waited, go to the cloud once their owner syncs. */
export default function sendWaitingPhotos(): Promise<void> {
  return whileSyncing(async () => {
    const isWaiting = getAppState().ownedGear.some((item) =>
      photosOf(item).some(({ photo_url }) => isLocalImage(photo_url)),
    )
    if (isWaiting) await (await import('@/core/owned-gear/photos')).sendGearPhotos()
    return () => {}
  })
}
