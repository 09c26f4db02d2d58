import { createBreather } from '@/shared/utils/inSlices'
import type { SyncClock } from './syncPorts'

export const pageClock: SyncClock = {
  now: () => Date.now(),
  after(delayMs, work) {
    const timer = setTimeout(work, delayMs)
    return () => clearTimeout(timer)
  },
  breathe: createBreather(),
}
