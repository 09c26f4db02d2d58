import { useSyncExternalStore } from 'react'
import { toIsoDay } from '@/shared/utils/dates'

const lookAgainAfter = 60_000

/** Timers rest while a phone sleeps: whoever comes back in the morning must not wait for the next one. */
function subscribe(listener: () => void): () => void {
  const timer = setInterval(listener, lookAgainAfter)
  document.addEventListener('visibilitychange', listener)
  return () => {
    clearInterval(timer)
    document.removeEventListener('visibilitychange', listener)
  }
}

/** The calendar day ("YYYY-MM-DD") on this device, also where the page stays open overnight. */
export const useToday = (): string => useSyncExternalStore(subscribe, () => toIsoDay())
