import { autosaveDelayMs, autosaveLimitMs, finishedDelayMs, longestRetryMs } from './constants'

/** Decides when a save is due. */
export function createSaveTimer(save: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let changedAt = 0
  let unsavedSince = 0
  let failures = 0
  let isStopped = false
  /** When something finished is saved. On a busy page letters and older saves come before the timer, and must not put it off. */
  let dueAt = 0

  function arm(delay: number) {
    clearTimeout(timer)
    if (!isStopped) timer = setTimeout(save, delay)
  }

  return {
    noteChange() {
      changedAt = Date.now()
      unsavedSince ||= changedAt
    },
    /** The time of the newest change. */
    getChangeTime: () => changedAt,
    /** Saves in the next pause of whoever types, and at the latest some seconds after the first letter. */
    saveInPause() {
      if (!dueAt) arm(Math.min(autosaveDelayMs, Math.max(0, unsavedSince + autosaveLimitMs - changedAt)))
    },
    saveSoon() {
      dueAt ||= performance.now() + finishedDelayMs
      arm(Math.max(0, dueAt - performance.now()))
    },
    /** Answers whether more has to follow. */
    noteSaved(isAll: boolean) {
      failures = 0
      unsavedSince = isAll ? 0 : changedAt
      if (!isAll) arm(dueAt ? 0 : autosaveDelayMs)
    },
    saveAgain() {
      failures += 1
      arm(Math.min(longestRetryMs, 1000 * 2 ** failures))
    },
    /** A save begins, with everything up to now. */
    cancel() {
      dueAt = 0
      clearTimeout(timer)
    },
    stop() {
      isStopped = true
      clearTimeout(timer)
    },
  }
}
