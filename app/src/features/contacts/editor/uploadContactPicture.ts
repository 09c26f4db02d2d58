import { getRecord, updateRecord } from '@/core/records'
import { consentMirror, getCurrentUid } from '@/data/auth'
import { assertUploadableImage } from '@/data/cloud-storage/assertUploadableImage'
import { contactPictureBucket } from '@/data/cloud-storage/pictureNames'
import { contacts } from '@/data/records/contacts'
import { imageStorageService, isLocalImage } from '@/shared/services/imageStorageService'
import { reportWarn } from '@/shared/services/logger'

/** Sends a new picture to the cloud, for the person's other devices. Without an account it stays on this one. */
export async function uploadContactPicture(contactId: string): Promise<void> {
  const uid = getCurrentUid()
  const photoUrl = getRecord(contacts, contactId)?.photoUrl
  if (!uid || !isLocalImage(photoUrl) || consentMirror.get().status !== 'granted') return
  try {
    const image = await imageStorageService.getImageFile(photoUrl)
    if (!image) return
    assertUploadableImage(image)
    const { enqueueStorageUpload } = await import('@/data/sync/side-effects/queue')
    const { reference, blobKey, clientToken } = await enqueueStorageUpload({
      blob: image,
      bucket: contactPictureBucket,
      path: `${uid}/${photoUrl.split('/').at(-1)}`,
    })
    const waiting = { photoUrl: reference, pendingBlobKey: blobKey, pendingClientToken: clientToken }
    updateRecord(
      contacts,
      contactId,
      // Another picture may have been chosen meanwhile.
      (contact) => (contact.photoUrl === photoUrl ? { ...contact, ...waiting } : contact),
      { isAutomatic: true },
    )
  } catch (error) {
    reportWarn({ message: 'A picture stays on this device alone', error, source: 'uploadContactPicture' })
  }
}
