import { changesBetween } from '@/data/changes'
import type { AppState } from '@/types'
import { getAppState, getPersistence, getWholeState } from './appStore'
import { commitChanges } from './commitChanges'

/** Puts an imported, restored or repaired state in place: what it changes goes the way of every other edit. */
export function installAppState(next: AppState): void {
  commitChanges(changesBetween(getWholeState(), next), {
    isAutomatic: true,
    skipLocked: true,
    keepsClosed: true,
  })
  // The new state may hold lists that no kind describes. The next save finds them by comparing.
  getPersistence()?.scheduleAutosave(getAppState())
}
