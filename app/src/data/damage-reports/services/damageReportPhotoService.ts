import { toHex } from '@common/toHex'
import { needBackendClient, rememberedBackendConfig } from '@/data/backendClient'
import { assertUploadableImage } from '@/data/cloud-storage/assertUploadableImage'
import { uploadFile } from '@/data/cloud-storage/uploadFile'
import type { DamageReport, DamageReportPhoto } from '@/data/records/damageReports'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { compressImageToWebp } from '@/shared/services/imageProcessor'
import { reportError, reportWarn } from '@/shared/services/logger'
import { readStoredFile } from '@/shared/services/privateFiles'
import { generateId } from '@/shared/utils/generateId'
import { damagePhotoFiles, photoDeletionKind } from './damagePhotoFiles'

/** Shows an insurer that the photo is the one that was taken. */
export async function hashPhotoFile(file: Blob): Promise<string> {
  try {
    return `sha256:${toHex(new Uint8Array(await crypto.subtle.digest('SHA-256', await file.arrayBuffer())))}`
  } catch {
    return 'hash-unavailable' // The photo counts without it, too.
  }
}

/** Keeps a photo on this device. Throws a `TypeError` on what is no picture. */
export async function keepDamagePhoto(file: Blob, reportId: string): Promise<DamageReportPhoto> {
  const picture = await compressImageToWebp(file).catch((error: unknown) => {
    throw new TypeError('Not a picture', { cause: error })
  })
  const id = generateId()
  const path = await damagePhotoFiles.keep(reportId, `${id}.webp`, picture)
  return { id, path, remote_url: null, hash: await hashPhotoFile(file) }
}

export const damageReportPhotoService = {
  /** The photo with its address in the cloud, which only its owner can open; as it was where that failed. */
  async uploadPhotoToCloud(
    photo: DamageReportPhoto,
    reportId: string,
    userId: string,
  ): Promise<DamageReportPhoto> {
    const source = 'damageReportPhotoService.uploadPhotoToCloud'
    if (!photo.path || !reportId || !userId) return photo
    try {
      const local = damagePhotoFiles.pathOf(photo.path)
      const file = local && (await readStoredFile(local))
      if (!file) {
        reportWarn({ message: 'Cannot read local photo for cloud upload', source })
        return photo
      }
      assertUploadableImage(file)
      const { bucket } = damagePhotoFiles
      const path = `${userId}/${reportId}/${photo.id}.webp`
      const files = (await needBackendClient()).storage.from(bucket)
      // Not every browser says what a private file is, and the bucket takes pictures alone.
      const { error } = await uploadFile(files, path, file, { contentType: 'image/webp', upsert: true })
      if (error) {
        reportWarn({ message: 'A photo of damage was not uploaded', error, source })
        return photo
      }
      const address = rememberedBackendConfig()?.backendUrl
      return {
        ...photo,
        remote_url: address ? `${address}/storage/v1/object/authenticated/${bucket}/${path}` : null,
      }
    } catch (error) {
      reportError({ message: 'Failed to upload damage report photo to cloud', error, source })
      return photo
    }
  },

  /** Deletes a photo; in the cloud as soon as that can be had. */
  async deletePhoto(
    { path, id, remote_url }: DamageReportPhoto,
    reportId?: string,
    userId?: string | null,
  ): Promise<void> {
    const source = 'damageReportPhotoService.deletePhoto'
    const warn = (error: unknown) => reportWarn({ message: 'A photo of damage stayed', error, source })
    await damagePhotoFiles.drop(path).catch(warn)
    if (remote_url && reportId && userId)
      await enqueueSideEffect(photoDeletionKind, { path: `${userId}/${reportId}/${id}.webp` }).catch(warn)
  },
}

const isWaiting = ({ path, remote_url }: DamageReportPhoto) => Boolean(path) && !remote_url

export const hasWaitingPhotos = ({ photos = [] }: DamageReport): boolean => photos.some(isWaiting)

export async function uploadPendingDamagePhotos(
  report: DamageReport,
  userId: string,
): Promise<{ report: DamageReport; changed: boolean }> {
  const { id, photos = [] } = report
  if (!id || !userId || !photos.some(isWaiting)) return { report, changed: false }
  const sent = await Promise.all(
    photos.map((photo) =>
      isWaiting(photo) ? damageReportPhotoService.uploadPhotoToCloud(photo, id, userId) : photo,
    ),
  )
  const changed = sent.some(({ remote_url }, index) => remote_url && !photos[index]?.remote_url)
  return changed ? { report: { ...report, photos: sent }, changed } : { report, changed: false }
}
