import { useEffect, useState } from 'react'
import { isPendingUploadRef, resolvePendingUploadUrl } from '@/data/sync'

/** Unused so far: an address for an image that may still wait for its upload; null while there is none to show. */
export function usePendingUploadUrl(reference: string | null | undefined): string | null {
  const [held, setHeld] = useState<{ reference: string; url: string } | null>(null)
  const isPending = Boolean(reference && isPendingUploadRef(reference))

  useEffect(() => {
    if (!reference || !isPending) return
    let isCurrent = true
    let url: string | null = null
    resolvePendingUploadUrl(reference)
      .then((address) => {
        url = address
        if (isCurrent && address) setHeld({ reference, url: address })
        else if (address) URL.revokeObjectURL(address)
      })
      .catch(() => {}) // Without the waiting copy the image is simply not there.
    return () => {
      isCurrent = false
      setHeld(null)
      if (url) URL.revokeObjectURL(url)
    }
  }, [reference, isPending])

  if (!isPending) return reference || null
  return held && held.reference === reference ? held.url : null
}
