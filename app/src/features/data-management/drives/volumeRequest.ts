import { useSyncExternalStore } from 'react'
import type { Place } from '@/core/data-management'

interface VolumeRequest {
  kind: 'card' | 'drive'
  /** Called without a place when somebody closes the list. */
  answer: (place?: Place) => void
}

let request: VolumeRequest | null = null
const listeners = new Set<() => void>()

function setRequest(next: VolumeRequest | null) {
  request = next
  for (const listener of listeners) listener()
}

/** Shows what is plugged in, as a browser shows its picker. */
export const askForVolume = (kind: VolumeRequest['kind']): Promise<Place | undefined> =>
  new Promise((resolve) => {
    request?.answer()
    setRequest({
      kind,
      answer: (place) => {
        setRequest(null)
        resolve(place)
      },
    })
  })

const subscribe = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useVolumeRequest = (): VolumeRequest | null => useSyncExternalStore(subscribe, () => request)
