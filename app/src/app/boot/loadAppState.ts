import { mergedGear } from '@/core/devices'
import { rereadLongLists } from '@/core/records'
import { connectStorage, refuseEdits, replaceAppState, saveStatusStore } from '@/core/state'
import { UnknownLayoutError } from '@/data/persistence'
import { type StorageWarning, storageText } from '@/data/storage-service'
import { createStorageService, type SaveStatus } from '@/data/storageService'
import { syncEngineState } from '@/data/sync'
import { translate } from '@/i18n'
import { noteLocalSave } from '@/shared/services/localSaveTime'
import { reportError } from '@/shared/services/logger'
import { dismissToast, showToast } from '@/shared/services/showToast'
import { isInUse } from '@/shared/utils/isInUse'
import { isReplacedFor } from '@/shared/utils/lazyWithRetry'
import { hardRefresh } from '../updates/staleBundleGuard'

export const storageService = createStorageService({
  pendingDirty: () => syncEngineState.pendingDirty,
  settle: mergedGear.settle,
  companions: async () => (await import('@/core/projects/companions')).companionStore,
})

/** Lets the browser ask before it closes the page. */
const askBeforeLeaving = (event: Event) => event.preventDefault()

/** The next page finds the unsaved edits. */
function reload() {
  window.removeEventListener('beforeunload', askBeforeLeaving)
  window.location.reload()
}

const shortestLife = 60_000

/** A page that fails soon after it loaded would go on and on; one without a network may not come back. */
const canReloadUnasked = () =>
  !isInUse() &&
  performance.now() > shortestLife &&
  (navigator.onLine || Boolean(navigator.serviceWorker?.controller))

function failureText(failure: SaveStatus['failure']): string {
  if (failure === 'full') {
    return translate(
      'storage.deviceFull',
      'This device has no room left. Your edits stay on the screen: free some space, and they are saved.',
    )
  }
  if (failure === 'lost') {
    return translate(
      'storage.connectionLost',
      'The browser has lost the way to your data. Reload the page, and your edits are saved.',
    )
  }
  return translate(
    'storage.deviceUnavailable',
    'This device does not take the data right now. Your edits stay on the screen, and saving goes on trying.',
  )
}

/** Says as long as it lasts that edits are on the screen only. */
function announceFailedSaves() {
  let shown: string | null = null
  saveStatusStore.subscribe(({ failure, isPending }, before) => {
    if (failure === before.failure) return
    if (failure === 'lost' && !isPending && canReloadUnasked()) return reload()
    if (failure) window.addEventListener('beforeunload', askBeforeLeaving)
    else window.removeEventListener('beforeunload', askBeforeLeaving)
    if (shown) dismissToast(shown)
    shown =
      failure &&
      showToast({
        type: 'error',
        persist: true,
        title: translate('storage.notSaved', 'Not saved yet'),
        message: failureText(failure),
        code: failure === 'full' ? 'QUOTA_EXCEEDED' : 'STORAGE_UNAVAILABLE',
        action:
          failure === 'lost'
            ? { label: translate('sw.reloadNow', 'Reload now'), onClick: reload }
            : undefined,
      })
  })
}

/** Everything else is saved, so one message for each such record is enough. */
function announceRefusedRecords() {
  saveStatusStore.subscribe(({ refused }, before) => {
    for (const name of refused.filter((known) => !before.refused.includes(known))) {
      showToast({
        type: 'error',
        code: 'RECORD_REFUSED',
        persist: true,
        title: translate('storage.recordRefused', '“{name}” can’t be saved', { name }),
        message: translate(
          'storage.recordRefusedMessage',
          'It holds something that this device can’t store. Undo its last change. Everything else is saved.',
        ),
      })
    }
  })
}

function announceReplacedEdits() {
  storageService.subscribe((event) => {
    if (event.type !== 'replaced') return
    showToast({
      type: 'warning',
      title: translate('storage.replaced', 'Changed in two windows'),
      message: translate(
        'storage.replacedMessage',
        'Two windows changed the same at the same moment. What was closed or entered last was kept.',
      ),
      duration: 8000,
    })
  })
}

/** A window that slept knows of none of these saves. */
function readMissedRecords() {
  storageService.subscribe((event) => {
    if (event.type !== 'missed') return
    rereadLongLists().catch((error: unknown) =>
      reportError({ message: 'Long lists could not be read again', error, source: 'loadAppState' }),
    )
  })
}

function announceNewerData() {
  showToast({
    type: 'error',
    code: 'UPDATE_REQUIRED',
    persist: true,
    topic: 'newerData',
    title: translate('storage.newerData', 'Kelvora has to be updated'),
    message: translate(
      'storage.newerDataMessage',
      'A newer version has saved your data. Until you update, you see the latest backup and can’t change anything.',
    ),
    action: { label: translate('storage.update', 'Update'), onClick: () => void hardRefresh() },
  })
}

function announceWarning(warning: StorageWarning, lost: readonly string[] = []) {
  showToast({ type: 'warning', persist: true, message: [storageText(warning), ...lost].join('\n') })
}

function announceRecovered(recovered: readonly string[]) {
  showToast({
    type: 'warning',
    persist: true,
    title: translate('storage.recovered', 'Back from a backup: {names}', { names: recovered.join(', ') }),
    message: translate(
      'storage.recoveredMessage',
      'This was damaged on the device. You see it as it was in the last backup; changes since then may be missing.',
    ),
  })
}

/** Damage of a long list is found when a page first needs it. */
function announceDamagedLists() {
  storageService.subscribe((event) => {
    if (event.type !== 'recovered') return
    if (event.lost.length) announceWarning('partsUnreadable', event.lost)
    if (event.recovered.length) announceRecovered(event.recovered)
  })
}

/**
 * Puts the saved state in place; until then nothing may be saved, so the page waits for it. What there is to
 * say about it waits for the texts of the user's language. Rejects when the data is there and can't be opened.
 */
export async function loadAppState(textsReady: Promise<unknown>): Promise<void> {
  saveStatusStore.subscribe(({ lastSavedAt }, before) => {
    // Not for each letter that is yet to be saved.
    if (lastSavedAt !== null && lastSavedAt !== before.lastSavedAt) noteLocalSave(lastSavedAt)
  })
  announceFailedSaves()
  announceRefusedRecords()
  announceReplacedEdits()
  readMissedRecords()
  announceDamagedLists()
  const loading = connectStorage(storageService)
  await Promise.allSettled([loading, textsReady])
  try {
    const { warnings, recovered = [], lost = [] } = await loading
    for (const warning of warnings) announceWarning(warning, warning === 'partsUnreadable' ? lost : [])
    if (recovered.length) announceRecovered(recovered)
  } catch (error) {
    reportError({ message: 'The saved data could not be loaded', error, source: 'loadAppState' })
    if (!(error instanceof UnknownLayoutError)) {
      refuseEdits(reload)
      if (isReplacedFor(error)) return new Promise(() => {}) // The splash stays until the page goes away.
      throw error
    }
    refuseEdits(announceNewerData)
    announceNewerData()
    const backup = await storageService.readLatestBackup().catch(() => null) // then there is nothing to look at
    if (backup) replaceAppState(backup)
  }
}
