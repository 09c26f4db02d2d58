import { subscribeToChanges } from '@/core/records'
import { type Change, isClosedRecord } from '@/data/changes'
import type { RecordKind } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { conflictCopyName } from '@/data/storage-service/conflictSafetyBackups'
import { findKind } from '@/data/sync'
import type { SyncConflict } from '@/data/sync/syncPorts'
import { translate } from '@/i18n'
import { capitalized, fieldName, nameOf } from '@/shared/components/recordWords'
import { readDeviceId } from '@/shared/services/deviceId'
import { eventBus } from '@/shared/services/eventBus'
import { notificationAddHandler } from '@/shared/services/notificationAddHandler'
import { showToast } from '@/shared/services/showToast'
import { formatCurrency } from '@/shared/utils/currency'
import { isEqual } from '@/shared/utils/difference'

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
function sumOf({ total, amountOriginal, currency, currencyOriginal }: Version): string | null {
  const sum = total ?? amountOriginal
  return typeof sum === 'number' ? formatCurrency(sum, String(currency ?? currencyOriginal ?? 'EUR')) : null
}

function messageOf(
  name: string,
  fields: readonly string[],
  version: Version,
  closed: Version,
  isOwn: boolean,
) {
  const stands = sumOf(closed)
  const lost = sumOf(version)
  if (stands && lost && stands !== lost) {
    return isOwn
      ? translate(
          'sync.late.ownSum',
          '“{name}” was closed on another device and stands with {stands}. Your {lost} came too late.',
          { name, stands, lost },
        )
      : translate(
          'sync.late.otherSum',
          '“{name}” was closed and stands with {stands}. A change to {lost} came too late.',
          { name, stands, lost },
        )
  }
  const names = fields.map((field) => fieldName(translate, field)).join(', ')
  return isOwn
    ? translate(
        'sync.late.own',
        '“{name}” was closed on another device. What you had changed came too late: {fields}.',
        { name, fields: names },
      )
    : translate('sync.late.other', '“{name}” was closed. A change of this came too late: {fields}.', {
        name,
        fields: names,
      })
}

function showLate(title: string, message: string, to: string) {
  eventBus.publish('sync:edit-came-late')
  showToast({
    type: 'warning',
    persist: true,
    title,
    message,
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
  const kind = findKind(type)
  if (!kind || !closed || !mine || !theirs) return false
  const leftOut = (version: object) =>
    findLeftOut(kind, version as Version, (common ?? {}) as Version, closed as Version)
  const own = leftOut(mine)
  const fields = own.length ? own : leftOut(theirs)
  if (!fields.length) return false
  const isOwn = own.length > 0
  const title = isOwn
    ? translate('sync.late.title', 'Your change was not taken')
    : translate('sync.late.titleOther', 'A change was not taken')
  const name = nameOf(closed) || nameOf(isOwn ? mine : theirs) || capitalized(fieldName(translate, type))
  const message = messageOf(name, fields, (isOwn ? mine : theirs) as Version, closed as Version, isOwn)
  const copy = conflictCopyName(type, entityId, isOwn ? 'local' : 'remote', timestamp)
  const route = `/settings?section=cloud&copy=${encodeURIComponent(copy)}`
  showLate(title, message, route)
  void notificationAddHandler({
    id: `sync_late_${type}_${entityId}_${Date.now()}`,
    type: 'sync',
    title,
    message,
    metadata: { entityType: type, entityId, route, lateDevice: isOwn ? undefined : otherDevice },
  })
  return true
}

/** Another device tells what it had to leave out as soon as it has closed a record. */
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
    for (const { message, metadata, read } of notifications) {
      if (!read && metadata.lateDevice === readDeviceId())
        showLate(translate('sync.late.title', 'Your change was not taken'), message, String(metadata.route))
    }
  })
  return () => {
    stopLooking()
    stopHearing()
  }
}
