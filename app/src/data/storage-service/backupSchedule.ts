import type { CompanionData } from '@/data/companions'
import { isOfflineCachingOn } from '@/data/offline'
import { readSaveMark, wrapInEnvelope } from '@/data/persistence'
import { readUserSettings } from '@/data/storage'
import { reportWarn } from '@/shared/services/logger'
import { isNativePlatform } from '@/shared/services/native'
import { getSetting, setSetting } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'
import type { AppState } from '@/types'
import { withBackupJobs } from './backupWorker'
import {
  backupDelayMs,
  backupIntervalMs,
  defaultRetentionHours,
  isFactoryResetRunning,
  unsavedBackupKey,
} from './constants'
import type { BackupRequest } from './deviceBackups'

/** The last periodic backup, remembered from one visit to the next: many are shorter than its interval. */
interface Cycle {
  at: number
  /** The newest save that it holds. */
  savedAt: number
}
const lastCycleKey = 'lastBackupCycle'
/** A page that has just loaded has better things to do. */
const shortestWaitMs = 60_000

interface BackupScheduleOptions {
  /** Backup files are written one after the other. */
  queue: <T>(task: () => Promise<T>) => Promise<T>
  /** Saves what waits. When that fails, the backup is the only place left for it, and takes it from `getUnsaved`. */
  saveFirst: () => Promise<void>
  getUnsaved: () => Pick<BackupRequest, 'state' | 'unsaved'>
  getStored: () => Partial<AppState> | null
  /** Sensitive collections in encrypted form, where a key is there. */
  encrypt: () => Promise<Partial<AppState> | undefined>
  companions: () => Promise<CompanionData>
  uploadToCloud: (hasChanges: boolean) => Promise<void>
}

/** Runs `work` in one tab only: the next one takes over when that tab closes. */
function whileOnlyTab(signal: AbortSignal, work: () => void) {
  if (typeof navigator === 'undefined' || !navigator.locks) return work()
  navigator.locks
    .request(`${storageNames.folders.backups}-cycle`, { signal }, () => {
      work()
      return new Promise<void>((resolve) => signal.addEventListener('abort', () => resolve()))
    })
    .catch(() => {}) // given up while waiting, because the page closes
}

/** Backs the state up on the device: soon after each change, and regularly with a copy of each project. */
export function createBackupSchedule(options: BackupScheduleOptions) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let cycleTimer: ReturnType<typeof setTimeout> | undefined
  let lastCycle: Cycle = { at: 0, savedAt: 0 }
  let notedAt = 0
  /** Ends a backup that is under way, too: written after a factory reset, it would bring everything back. */
  const stop = new AbortController()

  /** The next backup; null where the person wants no copies on this device. What can't be saved has no other place. */
  async function prepare(revision: number): Promise<BackupRequest | null> {
    await options.saveFirst().catch(() => {}) // reported there; the unsaved state is taken instead
    const { state, unsaved } = options.getUnsaved()
    if (!isOfflineCachingOn() && !state && !unsaved?.length) return null
    const [replace, companions] = await Promise.all([options.encrypt(), options.companions()])
    return { revision, ...options.getUnsaved(), replace, companions }
  }

  /** Call it with the time of every change that was saved, or could not be. */
  function noteChange(changedAt: number) {
    if (isFactoryResetRunning() || stop.signal.aborted) return
    // A save that fails again and again must not put its backup off each time.
    if (timer && changedAt === notedAt) return
    notedAt = changedAt
    clearTimeout(timer)
    timer = setTimeout(() => {
      timer = undefined
      if (isFactoryResetRunning()) return
      options
        .queue(() => writeLatest(changedAt))
        .catch((error: unknown) =>
          reportWarn({
            message: 'Debounced OPFS backup failed (interval will catch up)',
            error,
            source: 'storageService.scheduleDebouncedOpfsBackup',
          }),
        )
    }, backupDelayMs)
  }

  async function writeLatest(revision: number) {
    const request = await prepare(revision)
    if (!request) return
    const isWritten = await withBackupJobs((jobs) => jobs.writeLatestBackup(request), stop.signal)
    if (isWritten && request.state) setSetting(unsavedBackupKey, revision)
  }

  async function runCycle() {
    if (isFactoryResetRunning() || Math.abs(Date.now() - lastCycle.at) < backupIntervalMs) return
    noteCycle({ ...lastCycle, at: Date.now() })
    const request = await prepare(Date.now())
    const savedAt = await readSaveMark().then(
      ({ revision }) => revision,
      () => 0,
    )
    const hasChanges = !!request?.state || savedAt !== lastCycle.savedAt
    // Backups of the same data would only push the older ones out.
    if (hasChanges) {
      if (request) await backUp(request)
      noteCycle({ ...lastCycle, savedAt })
    }
    await options.uploadToCloud(hasChanges)
  }

  function noteCycle(cycle: Cycle) {
    lastCycle = cycle
    setSetting(lastCycleKey, cycle)
  }

  async function backUp(request: BackupRequest) {
    const stored = options.getStored()
    const retention = Number(stored?.preferences?.autoBackupRetentionHours)
    const retentionHours = Number.isFinite(retention) ? retention : defaultRetentionHours
    const { problems } = await withBackupJobs(
      (jobs) => jobs.runBackupCycle({ ...request, retentionHours }),
      stop.signal,
    )
    if (problems.length) {
      reportWarn({
        message: `${problems.length} project(s) could not be backed up`,
        context: problems,
        source: 'storageService.runBackupCycle',
      })
    }
    if (isNativePlatform() && stored) {
      const backup = {
        ...stored,
        ...request.replace,
        userSettings: await readUserSettings(),
        ...request.companions,
      }
      const { writeFullBackupToFilesystem } = await import('./filesystemBackup')
      await writeFullBackupToFilesystem(wrapInEnvelope(backup, request.revision))
    }
  }

  function waitForCycle() {
    if (stop.signal.aborted) return
    const wait = backupIntervalMs - Math.abs(Date.now() - lastCycle.at)
    cycleTimer = setTimeout(
      () => {
        options
          .queue(runCycle)
          .catch((error: unknown) =>
            reportWarn({
              message: 'The periodic backup failed',
              error,
              source: 'storageService.runBackupCycle',
            }),
          )
          .finally(waitForCycle)
      },
      Math.max(shortestWaitMs, wait),
    )
  }

  function start() {
    whileOnlyTab(stop.signal, () => {
      lastCycle = getSetting(lastCycleKey, lastCycle)
      waitForCycle()
    })
  }

  return {
    start,
    noteChange,
    dispose() {
      stop.abort()
      clearTimeout(timer)
      clearTimeout(cycleTimer)
    },
  }
}
