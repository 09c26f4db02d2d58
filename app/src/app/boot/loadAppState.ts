import { mergedGear } from '@/core/devices'
import { rereadLongLists } from '@/core/records'
import { connectStorage, refuseEdits, replaceAppState, saveStatusStore } from '@/core/state'
import { UnknownLayoutError } from '@/data/persistence'
import { createStorageService } from '@/data/storageService'
import { syncEngineState } from '@/data/sync'
import { noteLocalSave } from '@/shared/services/localSaveTime'
import { reportError } from '@/shared/services/logger'
import { isReplacedFor } from '@/shared/utils/lazyWithRetry'
import { reloadApp } from '@/shared/utils/reloadApp'

export const storageService = createStorageService({
  pendingDirty: () => syncEngineState.pendingDirty,
  settle: mergedGear.settle,
  companions: async () => (await import('@/core/projects/companions')).companionStore,
})

/** A window that slept knows of none of these saves. */
function readMissedRecords() {
  storageService.subscribe((event) => {
    if (event.type !== 'missed') return
    rereadLongLists().catch((error: unknown) =>
      reportError({ message: 'Long lists could not be read again', error, source: 'loadAppState' }),
    )
  })
}

const notices = () => import('./storageNotices')

/** Damage of a long list is found when a page first needs it. */
function announceDamagedLists() {
  storageService.subscribe((event) => {
    if (event.type !== 'recovered') return
    void notices().then(({ announceDamage }) => announceDamage(event))
  })
}

/**
 * Puts the saved state in place; until then nothing may be saved, so the page waits for it. What there is to
 * say about it waits for the texts of the user's language. Rejects when the data is there and can't be opened.
 */
export async function loadAppState(textsReady: Promise<unknown>): Promise<void> {
  saveStatusStore.subscribe(({ lastSavedAt }, before) => {
    // A save is noted once it has happened, not for each letter that is yet to be saved.
    if (lastSavedAt !== null && lastSavedAt !== before.lastSavedAt) noteLocalSave(lastSavedAt)
  })
  readMissedRecords()
  announceDamagedLists()
  const loading = connectStorage(storageService)
  await Promise.allSettled([loading, textsReady])
  try {
    const { warnings, recovered = [], lost = [] } = await loading
    if (warnings.length || recovered.length)
      void notices().then(({ announceLoaded }) => announceLoaded(warnings, { recovered, lost }))
  } catch (error) {
    reportError({ message: 'The saved data could not be loaded', error, source: 'loadAppState' })
    if (!(error instanceof UnknownLayoutError)) {
      refuseEdits(reloadApp)
      if (isReplacedFor(error)) return new Promise(() => {}) // The splash stays until the page goes away.
      throw error
    }
    const announce = () => void notices().then(({ announceNewerData }) => announceNewerData())
    refuseEdits(announce)
    announce()
    const backup = await storageService.readLatestBackup().catch(() => null) // Without a backup the page stays empty.
    if (backup) replaceAppState(backup)
  }
}
