export const autosaveDelayMs = 700
/** What is finished is on the screen first: saving it takes a part of the time for its frame. */
export const finishedDelayMs = 40
/** Unbroken typing is saved this often. */
export const autosaveLimitMs = 5000
export const longestRetryMs = 60_000

/** The device backup follows a change after this time without another. */
export const backupDelayMs = 10_000
export const backupIntervalMs = 15 * 60_000
export const defaultRetentionHours = 168

/** Holds the time of edits that are in the latest backup, but not in the main database: the next start looks there. */
export const unsavedBackupKey = 'unsavedBackup'

/** Damaged records of which the person was told. */
export const knownDamageKey = 'knownDamage'

/** Characters of a backup file that is read in. */
export const importLimit = 50 * 2 ** 20

const resetFlag = '__RS_FACTORY_RESET_IN_PROGRESS'

/** While the device is being wiped, nothing may be written: it would bring the old data back. */
export const isFactoryResetRunning = (): boolean =>
  (globalThis as Record<string, unknown>)[resetFlag] === true

export function markFactoryReset(isRunning: boolean): void {
  ;(globalThis as Record<string, unknown>)[resetFlag] = isRunning
}
