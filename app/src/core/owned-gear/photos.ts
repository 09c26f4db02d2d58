import { removePictures } from '@/core/projects/removePictures'
import { getRecord, getRecords, updateRecord } from '@/core/records'
import { consentMirror, getOwnerUid } from '@/data/auth'
import { parseStorageUrl } from '@/data/cloud-storage'
import { assertUploadableImage } from '@/data/cloud-storage/assertUploadableImage'
import { gearPictureBucket } from '@/data/cloud-storage/pictureNames'
import { type GearPhoto, photosOf, withPhotoAddress } from '@/data/owned-gear'
import { photoDeletionKind } from '@/data/owned-gear/photoDeletion'
import { ownedGear } from '@/data/records/ownedGear'
import { isPendingUploadRef } from '@/data/sync'
import { compressImageToWebp } from '@/shared/services/imageProcessor'
import { imageStorageService, isLocalImage } from '@/shared/services/imageStorageService'
import { reportWarn } from '@/shared/services/logger'

const apart = { isAutomatic: true }
const queue = () => import('@/data/sync/side-effects/queue')

export type PhotoProblem = 'unreadable' | 'notKept'

/** Keeps a photo on this device, small enough to be sent. Answers its reference, or why there is none. */
export async function keepGearPhoto(file: Blob): Promise<{ reference: string } | { problem: PhotoProblem }> {
  let picture: Blob
  try {
    picture = await compressImageToWebp(file)
  } catch (error) {
    reportWarn({ message: 'A photo of own gear can’t be read', error, source: 'keepGearPhoto' })
    return { problem: 'unreadable' }
  }
  try {
    return { reference: await imageStorageService.saveImage(picture) }
  } catch (error) {
    reportWarn({ message: 'A photo of own gear was not kept', error, source: 'keepGearPhoto' })
    return { problem: 'notKept' }
  }
}

/** Keeps a photo, or all pages of a PDF as photos: receipts often come as one. */
export async function keepGearPhotos(
  file: Blob,
): Promise<{ references: readonly string[] } | { problem: PhotoProblem }> {
  let pictures = [file]
  if (file.type === 'application/pdf') {
    try {
      const { drawPdfPages } = await import('@/data/scanner/reading/drawPdfPages')
      pictures = await drawPdfPages(file)
    } catch (error) {
      reportWarn({ message: 'A receipt for own gear can’t be read', error, source: 'keepGearPhotos' })
      return { problem: 'unreadable' }
    }
  }
  const references: string[] = []
  for (const picture of pictures) {
    const kept = await keepGearPhoto(picture)
    if ('problem' in kept) {
      // No record will name the pages before it.
      await forgetGearPhotos(references.map((photo_url) => ({ photo_url })))
      return kept
    }
    references.push(kept.reference)
  }
  return { references }
}

/** Gives an item another photo, and answers the one that it had. */
export function setGearPhoto(itemId: string, photo: GearPhoto): GearPhoto {
  const { photo_url, pendingBlobKey, pendingClientToken } = getRecord(ownedGear, itemId) ?? {}
  updateRecord(
    ownedGear,
    itemId,
    { pendingBlobKey: undefined, pendingClientToken: undefined, ...photo },
    apart,
  )
  return { photo_url, pendingBlobKey, pendingClientToken }
}

async function sendPhoto(itemId: string, local: string, uid: string): Promise<void> {
  const file = await imageStorageService.getImageFile(local)
  if (!file) return
  try {
    assertUploadableImage(file)
  } catch (error) {
    // The others must not wait for it.
    reportWarn({ message: 'A photo of own gear stays on this device', error, source: 'sendGearPhotos' })
    return
  }
  const { enqueueStorageUpload } = await queue()
  const { reference, blobKey, clientToken } = await enqueueStorageUpload({
    blob: file,
    bucket: gearPictureBucket,
    path: `${uid}/${itemId}/${local.split('/').at(-1)}`,
  })
  const waiting = { photo_url: reference, pendingBlobKey: blobKey, pendingClientToken: clientToken }
  updateRecord(
    ownedGear,
    itemId,
    // Another photo may have been chosen meanwhile.
    (item) => withPhotoAddress(item, local, waiting),
    apart,
  )
}

let sending: Promise<void> = Promise.resolve()

/** Sends photos to the cloud, for the person's other devices. Without an account they stay on this one until later. */
export function sendGearPhotos(): Promise<void> {
  sending = sending.then(async () => {
    const uid = getOwnerUid()
    if (!uid || consentMirror.get().status !== 'granted') return
    try {
      for (const item of getRecords(ownedGear)) {
        for (const { photo_url } of photosOf(item)) {
          if (isLocalImage(photo_url)) await sendPhoto(item.id, photo_url, uid)
        }
      }
    } catch (error) {
      // The queue holds no more: what is left goes with the next start.
      reportWarn({ message: 'Photos of own gear wait for the next start', error, source: 'sendGearPhotos' })
    }
  })
  return sending
}

/** Path of the photo in the cloud; null where it never was on the way there. */
async function pathInCloud({ photo_url, pendingBlobKey }: GearPhoto): Promise<string | null> {
  if (!photo_url || isLocalImage(photo_url)) return null
  if (!isPendingUploadRef(photo_url)) {
    const stored = parseStorageUrl(photo_url)
    return stored?.bucket === gearPictureBucket ? stored.path : null
  }
  const uploads = await (await queue()).listSideEffects('storage-upload')
  const payloads = uploads.map(({ payload }) => payload as { blobKey: string; path: string })
  return payloads.find(({ blobKey }) => blobKey === pendingBlobKey)?.path ?? null
}

/** Deletes photos here and in the cloud, unless some record still names them. Call it once nobody can undo any more. */
export async function forgetGearPhotos(photos: readonly GearPhoto[]): Promise<void> {
  for (const photo of photos) {
    const isInUse = getRecords(ownedGear)
      .flatMap(photosOf)
      .some(({ photo_url }) => photo_url === photo.photo_url)
    if (!photo.photo_url || isInUse) continue
    const path = await pathInCloud(photo)
    const local = path ? `{OPFS}:images/${path.split('/').at(-1)}` : photo.photo_url
    const removed = await removePictures([{ photo_url: local }])
    // What waits to be sent goes first, and is deleted after that.
    if (path && removed.size) await (await queue()).enqueueSideEffect(photoDeletionKind, { path })
  }
}
