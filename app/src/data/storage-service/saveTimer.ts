import { autosaveDelayMs, autosaveLimitMs, longestRetryMs } from './constants'

/** Decides when a save is due. */
export function createSaveTimer(save: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let changedAt = 0
  let unsavedSince = 0
  let failures = 0
  let isStopped = false

  function arm(delay: number) {
    clearTimeout(timer)
    if (!isStopped) timer = setTimeout(save, delay)
  }

  return {
    noteChange() {
      changedAt = Date.now()
      unsavedSince ||= changedAt
    },
    /** Of the newest change. */
    getChangeTime: () => changedAt,
    /** In the next pause of whoever types, and at the latest some seconds after the first letter. */
    saveInPause: () =>
      arm(Math.min(autosaveDelayMs, Math.max(0, unsavedSince + autosaveLimitMs - changedAt))),
    saveSoon: () => arm(0),
    /** Answers whether more has to follow. */
    noteSaved(isAll: boolean) {
      failures = 0
      unsavedSince = isAll ? 0 : changedAt
      if (!isAll) arm(autosaveDelayMs)
    },
    saveAgain() {
      failures += 1
      arm(Math.min(longestRetryMs, 1000 * 2 ** failures))
    },
    cancel: () => clearTimeout(timer),
    stop() {
      isStopped = true
      clearTimeout(timer)
    },
  }
}
