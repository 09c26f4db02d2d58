import { SYNC_EVENTS, SYNC_STATUS, syncEngine, syncEngineState } from '@/data/sync'
import { translate } from '@/i18n'
import { notificationAddHandler } from '@/shared/services/notificationAddHandler'

const nearlyFull = 8000
const pauseMs = 10 * 60_000

/** Says what a person can do something about, and each thing at most every ten minutes. Answers how to stop. */
export function announceSyncTroubles(now = Date.now): () => void {
  const announced = new Map<string, number>()

  function announce(id: string, title: string, message: string) {
    if (now() - (announced.get(id) ?? Number.NEGATIVE_INFINITY) < pauseMs) return
    announced.set(id, now())
    void notificationAddHandler({ id, type: 'sync', title, message })
  }

  function look() {
    const { currentStatus, pendingCount, unreadableCount } = syncEngineState
    const isStuck = currentStatus === SYNC_STATUS.OFFLINE || currentStatus === SYNC_STATUS.ERROR
    // While it is sent, a long queue is no trouble.
    if (isStuck && pendingCount >= nearlyFull)
      announce(
        'sync_outbox_nearly_full',
        translate('sync.notices.manyTitle', 'Sync Queue Filling Up'),
        translate(
          'sync.notices.many',
          '{count} changes are only on this device. Please connect to the internet soon.',
          { count: pendingCount },
        ),
      )
    if (unreadableCount > 0) {
      announce(
        'sync_dropped_batch',
        translate('sync.notices.unreadableTitle', 'Some records need a newer version'),
        translate(
          'sync.notices.unreadable',
          '{count} records in the cloud can’t be read here. They are kept there; load the newest version to see them.',
          { count: unreadableCount },
        ),
      )
    }
  }
  return syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, look)
}
