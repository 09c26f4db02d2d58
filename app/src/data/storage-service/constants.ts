export const autosaveDelayMs = 700
/** Unbroken typing is saved this often. */
export const autosaveLimitMs = 5000
export const longestRetryMs = 60_000

const resetFlag = '__RS_FACTORY_RESET_IN_PROGRESS'

/** While the device is being wiped, nothing may be written: it would bring the old data back. */
export const isFactoryResetRunning = (): boolean =>
  (globalThis as Record<string, unknown>)[resetFlag] === true
