import { saveStatusStore } from '@/core/state'
import type { SaveStatus } from '@/data/storageService'
import { translate } from '@/i18n'
import { dismissToast, showToast } from '@/shared/services/showToast'
import { isInUse } from '@/shared/utils/isInUse'
import { storageService } from '../boot/loadAppState'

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

/** Follows what becomes of saves, and also tells what happened before it was called. */
function followSaves(tell: (status: SaveStatus, before: SaveStatus) => void) {
  const status = saveStatusStore.getState()
  tell(status, { ...status, failure: null, refused: [] })
  saveStatusStore.subscribe(tell)
}

/** Says that edits are on the screen only, for as long as saving fails. */
function announceFailedSaves() {
  let shown: string | null = null
  followSaves(({ failure, isPending }, before) => {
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
  followSaves(({ refused }, before) => {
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

/** Says what isn't saved. */
export default function announceSaves(): void {
  announceFailedSaves()
  announceRefusedRecords()
  announceReplacedEdits()
}
