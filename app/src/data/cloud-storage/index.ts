// Pictures of gear in the cloud.

import { fetchAnswer, loadBackendClient, rememberedBackendConfig } from '@/data/backendClient'
import { imageStorageService, isLocalImage } from '@/shared/services/imageStorageService'
import { reportWarn } from '@/shared/services/logger'
import { keepPicture } from './keepPicture'

export interface SignedUrlOptions {
  /** Seconds. */
  expiresIn?: number
  /** How the picture is resized on its way, such as {width: 96}. */
  transform?: Record<string, unknown> | null
}

const objectPath = /^\/storage\/v1\/(?:object|render\/image)\/(?:public|sign|authenticated)\/([^/]+)\/(.+)$/

/** The bucket and path that an address in the backend's file storage names; null for any other address. */
export function parseStorageUrl(address: string): { bucket: string; path: string } | null {
  const backend = rememberedBackendConfig()
  if (!backend) return null
  try {
    const url = new URL(address)
    const [, bucket, path] = objectPath.exec(url.pathname) ?? []
    if (url.origin !== new URL(backend.backendUrl).origin || !bucket || !path) return null
    return { bucket: decodeURIComponent(bucket), path: decodeURIComponent(path) }
  } catch {
    return null
  }
}

/** Whether a picture lies on this device or in the backend: showing it asks no other server. */
export const isOwnPicture = (reference: string | undefined): reference is string =>
  Boolean(reference) && (!/^https?:/.test(reference ?? '') || parseStorageUrl(reference ?? '') !== null)

/** Files in the hosted backend. */
export const cloudStorageService = {
  /** A temporary address of a private file; null without a backend or when it refuses. */
  async getSignedUrl(
    bucket: string,
    path: string,
    { expiresIn = 3600, transform }: SignedUrlOptions = {},
  ): Promise<string | null> {
    const client = await loadBackendClient()
    if (!client) return null
    const answer = await client.storage
      .from(bucket)
      .createSignedUrl(path, expiresIn, transform ? { transform } : undefined)
    return answer.error ? null : (answer.data?.signedUrl ?? null)
  },
}

/**
 * The bytes of a picture that a record refers to, on this device, in the cloud or anywhere else; null where it cannot
 * be had now. PDFs and files for other programs need it as `convertToJpeg` of `shared/services/imageProcessor` gives it.
 */
export async function readImage(reference: string): Promise<Blob | null> {
  try {
    if (isLocalImage(reference)) return await imageStorageService.getImageFile(reference)
    const stored = parseStorageUrl(reference)
    const kept = stored && (await keepPicture(reference))
    if (kept) return await imageStorageService.getImageFile(kept)
    const address = stored ? await cloudStorageService.getSignedUrl(stored.bucket, stored.path) : reference
    const response = address ? await fetchAnswer(address) : null
    return response?.ok ? await response.blob() : null
  } catch (error) {
    reportWarn({ message: 'A picture could not be read', error, source: 'readImage' })
    return null
  }
}
