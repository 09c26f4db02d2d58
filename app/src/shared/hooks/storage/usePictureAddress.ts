import { useEffect, useState } from 'react'
import { parseStorageUrl } from '@/data/cloud-storage'
import { isPendingUploadRef, resolvePendingUploadUrl } from '@/data/sync'
import { imageStorageService, isLocalImage } from '@/shared/services/imageStorageService'
import { lookForPicture } from './lookForPicture'

/**
 * What an `img` can show of a picture that a record refers to, on this device, in the cloud or anywhere else. Null while
 * it is looked for, and where it can't be had. Key the component by `src`: late answers would show the last picture.
 */
export function usePictureAddress(src: string | null | undefined): {
  url: string | null
  hasFailed: boolean
} {
  const needsAddress = Boolean(src && (isLocalImage(src) || isPendingUploadRef(src) || parseStorageUrl(src)))
  const [address, setAddress] = useState<string | null>(null)
  const [hasFailed, setHasFailed] = useState(false)
  useEffect(() => {
    if (!src || !needsAddress) return
    return lookForPicture(src, addressOf, (url) => {
      setAddress(url)
      setHasFailed(!url)
    })
  }, [src, needsAddress])
  return { url: needsAddress ? address : (src ?? null), hasFailed }
}

async function addressOf(src: string): Promise<string | null> {
  if (isLocalImage(src)) return imageStorageService.getImage(src)
  if (isPendingUploadRef(src)) return resolvePendingUploadUrl(src)
  const stored = parseStorageUrl(src)
  if (!stored) return src
  const { keepPicture } = await import('@/data/cloud-storage/keepPicture')
  const kept = await keepPicture(src)
  if (kept) return imageStorageService.getImage(kept)
  // The frame of every page may show a picture, and starts without what asks the server.
  const { fetchSignedUrl } = await import('./useSignedUrl')
  return fetchSignedUrl(stored.bucket, stored.path)
}
