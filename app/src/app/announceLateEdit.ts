import { subscribeToChanges } from '@/core/records'
import { type Change, isClosedRecord } from '@/data/changes'
import { notifyLateEdit } from '@/data/notifications/factories'
import { type LateEdit, lateEdit } from '@/data/notifications/words/late'
import type { RecordKind } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { invoicePapers } from '@/data/records/invoicePapers'
import { conflictCopyName } from '@/data/storage-service/conflictSafetyBackups'
import { findKind } from '@/data/sync'
import type { SyncConflict } from '@/data/sync/syncPorts'
import { translate } from '@/i18n'
import { capitalized, fieldName, nameOf } from '@/shared/components/recordWords'
import { readDeviceId } from '@/shared/services/deviceId'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'
import { isEqual } from '@/shared/utils/difference'
import { ownSpeech } from './ownSpeech'

type Version = Record<string, unknown>

/** What an invoice gets when it is closed, and a receipt with its file. */
const notedAlong = /^(finalizedAt|numberRequestedAt|paperHash|invoiceNumber|attachment.*)$/

/** Fields that one version had changed, and that are otherwise in what stands. */
function findLeftOut(kind: RecordKind, version: Version, common: Version, closed: Version): string[] {
  return Object.keys({ ...version, ...closed }).filter(
    (field) =>
      kind.isLocked?.(closed, field) &&
      !notedAlong.test(field) &&
      !isEqual(version[field], common[field]) &&
      !isEqual(version[field], closed[field]),
  )
}

/** What an invoice or a receipt comes to. */
function sumOf({ total, amountOriginal }: Version): number | undefined {
  const sum = total ?? amountOriginal
  return typeof sum === 'number' ? sum : undefined
}

function showLate(facts: LateEdit, isOwn: boolean, to: string) {
  eventBus.publish('sync:edit-came-late')
  showToast({
    type: 'warning',
    persist: true,
    ...lateEdit(ownSpeech(), facts, isOwn),
    action: {
      label: translate('sync.late.copy', 'Show the copy'),
      onClick: () => eventBus.publish('page:open', { to }),
    },
  })
}

/**
 * Tells of an edit that had no effect, because its record was closed elsewhere meanwhile, with the way to the copy of it.
 * Answers false where nobody has typed anything of what was left out.
 */
export function announceLateEdit(
  { type, entityId, mine, theirs, common, otherDevice, closed }: SyncConflict,
  timestamp: string,
): boolean {
  if (type === invoicePapers.syncsAs) return true // The invoice of such a record tells of the edit.
  const kind = findKind(type)
  if (!kind || !closed || !mine || !theirs) return false
  const leftOut = (version: object) =>
    findLeftOut(kind, version as Version, (common ?? {}) as Version, closed as Version)
  const own = leftOut(mine)
  const fields = own.length ? own : leftOut(theirs)
  if (!fields.length) return false
  const isOwn = own.length > 0
  const late = (isOwn ? mine : theirs) as Version
  const { currency, currencyOriginal } = closed as Version
  const facts: LateEdit = {
    name: nameOf(closed) || nameOf(late) || capitalized(fieldName(translate, type)),
    stands: sumOf(closed as Version),
    lost: sumOf(late),
    currency: String(currency ?? currencyOriginal ?? 'EUR'),
    fields,
    typedOn: isOwn ? readDeviceId() : otherDevice,
  }
  const copy = conflictCopyName(type, entityId, isOwn ? 'local' : 'remote', timestamp)
  const route = `/settings?section=cloud&copy=${encodeURIComponent(copy)}`
  showLate(facts, isOwn, route)
  void notifyLateEdit(facts, { entityType: type, entityId, route })
  return true
}

/** How long after a record was closed elsewhere the closing device may still say which edits it left out. */
const tellingMs = 5000

function isClosing({ key, before, after }: Change): boolean {
  const kind = recordKinds.get(key)
  return !!kind && !!before && !!after && !isClosedRecord(kind, before) && isClosedRecord(kind, after)
}

/**
 * Says it also on the device where the change was typed, if that one was online first: it had counted as sent there until
 * another one closed the record.
 */
export function followLateEdits(): () => void {
  const stopLooking = subscribeToChanges((changes, { received }) => {
    if (received && changes.some(isClosing))
      setTimeout(() => eventBus.publish('notifications:due'), tellingMs)
  })
  const stopHearing = eventBus.subscribe('notifications:received', ({ notifications }) => {
    for (const { type, metadata, read } of notifications) {
      const facts = metadata.facts as LateEdit | undefined
      if (type === 'late_edit' && !read && facts?.typedOn === readDeviceId())
        showLate(facts, true, String(metadata.route))
    }
  })
  return () => {
    stopLooking()
    stopHearing()
  }
}
