import { SYNC_EVENTS, SYNC_STATUS, syncEngine, syncEngineState } from '@/data/sync'
import { translate } from '@/i18n'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'

/** How long after a reconnection people still connect the message with it. */
const caughtUpLimitMs = 5 * 60_000

/** Nobody who has no account shall wait for their edits on another device. */
const isSyncing = () => syncEngineState.currentUserUid !== null

const topic = 'connectivity'

/** Says when the device goes offline, is back online, and has sent what was edited meanwhile. */
export default function installConnectivityToasts(): () => void {
  let endWatch = () => {}

  function watchUntilCaughtUp() {
    endWatch()
    if (!syncEngineState.pendingCount) return
    let hasSynced = false
    const stopListening = syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, ({ detail }) => {
      if (detail === SYNC_STATUS.SYNCING) hasSynced = true
      // Where sending began before this listener did, only the count tells that it is over.
      if (detail !== SYNC_STATUS.SYNCED || (!hasSynced && syncEngineState.pendingCount)) return
      endWatch()
      // Some edits may wait for the encryption password; the mark beside the cloud says so.
      if (syncEngineState.lockedCount) return
      showToast({
        topic,
        type: 'success',
        title: translate('connectivity.caughtUp', 'Caught up'),
        message: translate('connectivity.caughtUpMessage', 'Your offline edits synced to the cloud.'),
        duration: 3500,
      })
    })
    const timer = setTimeout(() => endWatch(), caughtUpLimitMs)
    endWatch = () => {
      clearTimeout(timer)
      stopListening()
      endWatch = () => {}
    }
  }

  const handleOffline = () => {
    endWatch()
    showToast({
      topic,
      type: 'warning',
      title: translate('connectivity.offline', 'Offline'),
      message: isSyncing()
        ? translate(
            'connectivity.offlineMessage',
            'You are offline. Changes will be saved locally and will sync when you reconnect.',
          )
        : translate(
            'connectivity.offlineLocal',
            'Everything works as before: your changes are saved on this device.',
          ),
      duration: 6000,
    })
  }
  const handleOnline = () => {
    showToast({
      topic,
      type: 'success',
      title: translate('connectivity.online', 'Online'),
      message: isSyncing()
        ? translate(
            'connectivity.onlineMessage',
            'Connection restored. Synchronization will resume automatically.',
          )
        : translate('connectivity.onlineLocal', 'The connection is back.'),
      duration: 4000,
    })
    watchUntilCaughtUp()
  }

  // Then not all of it has reached the others, and a message of its own says so.
  const stops = [
    eventBus.subscribe('COLLAB.ACCESS_REVOKED', ({ copyId }) => {
      if (copyId) endWatch()
    }),
    eventBus.subscribe('COLLAB.EDITS_SET_ASIDE', () => endWatch()),
    eventBus.subscribe('sync:edit-came-late', () => endWatch()),
  ]
  window.addEventListener('offline', handleOffline)
  window.addEventListener('online', handleOnline)
  return () => {
    endWatch()
    for (const stop of stops) stop()
    window.removeEventListener('offline', handleOffline)
    window.removeEventListener('online', handleOnline)
  }
}
