import { toIsoDay } from '@/shared/utils/dates'
import { subscribeToClock } from './useNow'

/** Calls back on each day that begins while the page is open. */
export function subscribeToDays(listener: () => void): () => void {
  let today = toIsoDay()
  return subscribeToClock(() => {
    if (today === toIsoDay()) return
    today = toIsoDay()
    listener()
  })
}
