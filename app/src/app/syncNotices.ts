import { getLoaded, getRecord, isLoaded, receivedRecords } from '@/core/records'
import { notificationCenterService } from '@/data/notifications'
import { notifyConflict } from '@/data/notifications/factories'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { syncQuestions } from '@/data/records/syncMarks'
import { findKind, SYNC_EVENTS, SYNC_STATUS, syncEngine, syncEngineState } from '@/data/sync'
import type { DamagedRecord } from '@/data/sync/syncPorts'
import { translate, translatePlural } from '@/i18n'
import { capitalized, fieldName, nameOf } from '@/shared/components/recordWords'
import { type AppEvents, eventBus } from '@/shared/services/eventBus'
import { reportError, reportWarn } from '@/shared/services/logger'
import { notificationAddHandler } from '@/shared/services/notificationAddHandler'
import { getSetting, setSetting } from '@/shared/services/settings'

const nearlyFull = 8000
const pauseMs = 10 * 60_000
/** Troubles that people have heard of and that still last. */
const troublesKey = 'sync.troubles'
const source = 'syncNotices'

interface Notice {
  title: string
  message: string
  metadata?: Record<string, unknown>
}

/** The name of a record as a person calls it; one without a name goes by its kind. */
function nameOfRecord(type: string, id: string): string {
  const kind = findKind(type)
  const record = kind && isLoaded(kind) ? receivedRecords.read(kind.key, id) : undefined
  return nameOf(record) || capitalized(fieldName(translate, type))
}

/** Makes a text fit for use in an id. */
const token = (value: string) => value.replace(/[^\w-]+/g, '_')

/** Names a damaged record, and says what is wrong with it. */
const describeDamage = ({ type, entityId, data, reason }: DamagedRecord) =>
  `${nameOf(data) || entityId} (${type}): ${reason.replace('[Validation] ', '')}`

/** Says what a person can do something about, and each thing at most every ten minutes. Answers how to stop. */
export function announceSyncTroubles(now = Date.now): () => void {
  const announced = new Map<string, number>()

  function announce(id: string, notice: Notice, isNew = true) {
    if (now() - (announced.get(id) ?? Number.NEGATIVE_INFINITY) < pauseMs) return
    announced.set(id, now())
    // What happens anew is news again, also to whoever has read or archived the last time.
    const ready = isNew ? notificationCenterService.deleteNotification(id) : Promise.resolve()
    void ready.then(() => notificationAddHandler({ id, type: 'sync', ...notice })) // Neither of both rejects.
  }

  /** A trouble that lasts is told once; it is news again only after it had ended. */
  function follow(id: string, isThere: boolean, isOver: boolean, notice: () => Notice) {
    const known = getSetting<string[]>(troublesKey, [])
    if (isThere) {
      announce(id, notice(), !known.includes(id))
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
    follow('sync_outbox_nearly_full', isStuck && pendingCount >= nearlyFull, isSynced, () => ({
      title: translate('sync.notices.manyTitle', 'Sync Queue Filling Up'),
      message: translate(
        'sync.notices.many',
        '{count} changes are only on this device. Please connect to the internet soon.',
        { count: pendingCount },
      ),
    }))
    follow('sync_dropped_batch', newerCount > 0, isSynced, () => ({
      title: translate('sync.notices.unreadableTitle', 'Some records need a newer version'),
      message: translatePlural('sync.notices.unreadable', newerCount, {
        one: '{count} record in the cloud can’t be read here. It is kept there; load the newest version to see it.',
        other:
          '{count} records in the cloud can’t be read here. They are kept there; load the newest version to see them.',
      }),
    }))
    follow('sync_dropped', damaged.length > 0, isSynced, () => ({
      title: translate('sync.notices.damagedTitle', 'Invalid Cloud Data'),
      message: translate(
        'sync.notices.damaged',
        'Damaged in the cloud, and left out here: {records}. Everything else goes on syncing.',
        { records: damaged.map(describeDamage).join('; ') },
      ),
    }))
  }

  const stops = [
    syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, look),
    eventBus.subscribe('sync:persistence-degraded', ({ reason }) => {
      const message = `Persistence degraded: ${reason}. Changes exist only in memory and may be lost.`
      reportError({ message, source })
      announce('sync_persistence_degraded', {
        title: translate('sync.notices.storageTitle', 'Storage Problem'),
        message: translate(
          'sync.notices.storage',
          'Your changes could not be saved to local storage. Keep this tab open and try again shortly. If this persists, export a backup from Settings.',
        ),
        metadata: { route: '/settings?section=backup' },
      })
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
      announce(`sync_conflict_backup_${token(type)}_${token(id)}`, {
        title: translate('sync.notices.conflictTitle', 'Conflict Backup Created'),
        message: translate(
          'sync.notices.conflict',
          'A sync conflict was detected for {name}. Safety backups of both versions were saved.',
          { name: nameOfRecord(type, id) },
        ),
        metadata: { entityType: type, entityId: id, route: '/settings?section=cloud' },
      })
    }),
    eventBus.subscribe('sync:side-effect-set-aside', (effect) => {
      const { kind, reason } = effect
      reportWarn({ message: `Set aside: ${kind}`, source, context: { reason } })
      announce(`sync_side_effect_${token(kind)}`, {
        ...wordsOfSetAside(effect),
        metadata: { kind, reason, route: '/settings?section=general' },
      })
    }),
  ]
  return () => {
    for (const stop of stops) stop()
  }
}

/** Why the server refuses a file. It has words of its own for reasons that only a newer one knows. */
function wordRefusal(code: string | undefined, reason: string): string {
  switch (code) {
    case 'file_too_large':
      return translate('sync.refusals.tooLarge', 'It is too large.')
    case 'file_may_harm':
      return translate('sync.refusals.mayHarm', 'It is a program or a web page.')
    case 'file_kind_not_kept':
      return translate('sync.refusals.kind', 'Files of this kind are not kept there.')
    case 'file_is_something_else':
      return translate('sync.refusals.somethingElse', 'It holds something else than its name says.')
    case 'file_holds_malware':
      return translate('sync.refusals.malware', 'It holds malware.')
    default:
      return translate('sync.refusals.own', 'The reason: “{reason}”', { reason })
  }
}

/** What is said of work that was set aside. A file that the server refuses comes with its reason. */
export const wordsOfSetAside = ({
  kind,
  reason,
  code,
  isRefused,
}: AppEvents['sync:side-effect-set-aside']) =>
  isRefused
    ? {
        title: translate('sync.effects.refused', 'The server refused a file'),
        message: translate('sync.effects.refusedMessage', '{reason} You have it on this device alone.', {
          reason: wordRefusal(code, reason),
        }),
      }
    : {
        title: translate('sync.effects.setAside', 'A queued action could not be completed'),
        message: translate(
          'sync.effects.setAsideMessage',
          'A {label} failed after several attempts and was set aside so your other data keeps syncing. Please try again.',
          { label: nameOfEffect(kind) },
        ),
      }

function nameOfEffect(kind: string): string {
  if (kind.endsWith('-upload')) return translate('sync.effects.upload', 'file upload')
  if (kind === 'email-notification') return translate('sync.effects.email', 'email')
  if (kind.endsWith('-delete')) return translate('sync.effects.deletion', 'deletion of files')
  if (kind === 'chat-message') return translate('sync.effects.message', 'message')
  return kind === 'invite' ? translate('sync.effects.invite', 'invitation') : kind
}
