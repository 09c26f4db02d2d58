import { getLoaded, getRecord, isLoaded, receivedRecords } from '@/core/records'
import { notificationCenterService } from '@/data/notifications'
import { notifyConflict, notifySyncTrouble } from '@/data/notifications/factories'
import type { SyncTrouble } from '@/data/notifications/words/sync'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { syncQuestions } from '@/data/records/syncMarks'
import { findKind, SYNC_EVENTS, SYNC_STATUS, syncEngine, syncEngineState } from '@/data/sync'
import type { DamagedRecord } from '@/data/sync/syncPorts'
import { nameOf } from '@/shared/components/recordWords'
import { eventBus } from '@/shared/services/eventBus'
import { reportError, reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'

const nearlyFull = 8000
const pauseMs = 10 * 60_000
/** Troubles that people have heard of and that still last. */
const troublesKey = 'sync.troubles'
const source = 'syncNotices'

/** The name that a record has, if it is here. */
function nameOfRecord(type: string, id: string): string {
  const kind = findKind(type)
  return nameOf(kind && isLoaded(kind) ? receivedRecords.read(kind.key, id) : undefined)
}

/** Makes a text fit for use in an id. */
const token = (value: string) => value.replace(/[^\w-]+/g, '_')

/** Names a damaged record, and says what is wrong with it. */
const describeDamage = ({ type, entityId, data, reason }: DamagedRecord) =>
  `${nameOf(data) || entityId} (${type}): ${reason.replace('[Validation] ', '')}`

/** Says what a person can do something about, and each thing at most every ten minutes. Answers how to stop. */
export function announceSyncTroubles(now = Date.now): () => void {
  const announced = new Map<string, number>()

  function announce(id: string, event: SyncTrouble, metadata?: Record<string, unknown>, isNew = true) {
    if (now() - (announced.get(id) ?? Number.NEGATIVE_INFINITY) < pauseMs) return
    announced.set(id, now())
    // What happens anew is news again, also to whoever has read or archived the last time.
    const ready = isNew ? notificationCenterService.deleteNotification(id) : Promise.resolve()
    void ready.then(() => notifySyncTrouble(id, event, metadata)) // Neither of both rejects.
  }

  /** A trouble that lasts is told once; it is news again only after it had ended. */
  function follow(id: string, isThere: boolean, isOver: boolean, event: SyncTrouble) {
    const known = getSetting<string[]>(troublesKey, [])
    if (isThere) {
      announce(id, event, undefined, !known.includes(id))
      if (!known.includes(id)) setSetting(troublesKey, [...known, id])
    } else if (isOver && known.includes(id)) {
      setSetting(
        troublesKey,
        known.filter((one) => one !== id),
      )
    }
  }

  function look() {
    const { currentStatus, pendingCount, unreadableCount, damagedRecords: damaged } = syncEngineState
    const newerCount = unreadableCount - damaged.length
    const isStuck = currentStatus === SYNC_STATUS.OFFLINE || currentStatus === SYNC_STATUS.ERROR
    const isSynced = currentStatus === SYNC_STATUS.SYNCED
    // While the queue is sent, a long one is no trouble.
    follow('sync_outbox_nearly_full', isStuck && pendingCount >= nearlyFull, isSynced, {
      trouble: 'manyUnsent',
      count: pendingCount,
    })
    follow('sync_dropped_batch', newerCount > 0, isSynced, { trouble: 'unreadable', count: newerCount })
    follow('sync_dropped', damaged.length > 0, isSynced, {
      trouble: 'damaged',
      records: damaged.map(describeDamage),
    })
  }

  const stops = [
    syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, look),
    eventBus.subscribe('sync:persistence-degraded', ({ reason }) => {
      const message = `Persistence degraded: ${reason}. Changes exist only in memory and may be lost.`
      reportError({ message, source })
      announce('sync_persistence_degraded', { trouble: 'storage' }, { route: '/settings?section=backup' })
    }),
    eventBus.subscribe('sync:conflict-backup-created', ({ type, id, hasBase }) => {
      const isShared = type === 'projects' && !!getRecord(sharedProjects, id)
      if (!hasBase && isShared) {
        // Nobody knows any more who changed what: what all others have stands.
        const projectName = getRecord(projects, id)?.name ?? ''
        void notifyConflict({ projectId: id, projectName, resolution: 'theirs' })
      }
      // What two people changed alike is asked, and the question announces itself.
      if (isShared && getLoaded(syncQuestions).some(({ entityId }) => entityId === id)) return
      // Records that meet for the first time are counted in one message.
      if (!hasBase) return
      announce(
        `sync_conflict_backup_${token(type)}_${token(id)}`,
        { trouble: 'conflict', name: nameOfRecord(type, id), kind: type },
        { entityType: type, entityId: id, route: '/settings?section=cloud' },
      )
    }),
    eventBus.subscribe('sync:side-effect-set-aside', ({ kind, reason, code, isRefused, payload, text }) => {
      reportWarn({ message: `Set aside: ${kind}`, source, context: { reason } })
      // Each text stands there by itself: nowhere else can it be read.
      const id = text ? `${kind}_${(payload as { id: string }).id}` : kind
      announce(
        `sync_side_effect_${token(id)}`,
        { trouble: 'setAside', kind, reason, code, isRefused, text },
        { kind, reason, route: '/settings?section=general' },
      )
    }),
  ]
  return () => {
    for (const stop of stops) stop()
  }
}
