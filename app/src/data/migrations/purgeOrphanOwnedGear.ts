import type { OwnedGearItem } from '@/data/records/ownedGear'
import { eventBus } from '@/shared/services/eventBus'
import { reportError, reportInfo } from '@/shared/services/logger'
import { appStorage } from '@/shared/services/settings'
import { isRecord } from '@/shared/utils/plain'
import { holdsValue, trimmedText } from '@/shared/utils/shape'
import type { AppState } from '@/types'
import type { Migration } from './index'

export const PURGE_ORPHAN_OWNED_GEAR_VERSION = 23

/** Ids of purged items that the backend has yet to delete: a JSON list in the local settings. */
export const ownedGearPurgeQueueKey = 'ownedGearPurgeQueue'

const source = 'migratePurgeOrphanOwnedGearV23'

/** Written by an early version where it had lost the device behind an item. */
const orphanMarker = 'unknown'

/** Filled by the application itself. Anything else that an item says was entered by a person, and keeps it. */
const automatic =
  /^(id|device_library_item_id|depreciation_(method|years)|quantity(_total)?|status|currency|.*uid|user_?id|date_?added|(created|updated)_?(at|by)|last_?edited)$/i
const isRecoverable = (item: OwnedGearItem): boolean =>
  Object.entries(item).some(([field, value]) => !automatic.test(field) && value !== 0 && holdsValue(value))

const isOrphan = (item: OwnedGearItem): boolean =>
  isRecord(item) && trimmedText(item.device_library_item_id) === orphanMarker && !isRecoverable(item)

function queueRemoteDeletion(ids: readonly string[]): void {
  try {
    const stored: unknown = JSON.parse(appStorage.get(ownedGearPurgeQueueKey) ?? '[]')
    const queue = new Set([...(Array.isArray(stored) ? stored : []), ...ids])
    if (!appStorage.set(ownedGearPurgeQueueKey, JSON.stringify([...queue])))
      throw new Error('The local settings could not be written')
  } catch (error) {
    reportError({ message: 'Failed to persist ownedGear legacy purge queue', error, source })
  }
}

export function migratePurgeOrphanOwnedGearV23(state: AppState): Partial<AppState> {
  try {
    const { ownedGear } = state
    if (!Array.isArray(ownedGear) || !ownedGear.length)
      return { ...state, version: PURGE_ORPHAN_OWNED_GEAR_VERSION }
    const ids = ownedGear
      .filter(isOrphan)
      .map(({ id }) => id)
      .filter((id) => typeof id === 'string' && id !== '')
    if (ids.length) {
      reportInfo({ message: `Purged ${ids.length} unrecoverable orphan owned-gear item(s)`, source })
      queueRemoteDeletion(ids)
      try {
        eventBus.publish('ownedGear:legacyPurged', { count: ids.length, ids })
      } catch (error) {
        reportError({ message: 'Failed to dispatch ownedGear:legacyPurged event', error, source })
      }
    }
    return {
      ...state,
      ownedGear: ownedGear.filter((item) => !isOrphan(item)),
      version: PURGE_ORPHAN_OWNED_GEAR_VERSION,
    }
  } catch (error) {
    reportError({ message: 'Owned-gear v23 orphan-purge migration failed', error, source })
    return state
  }
}

/** Removes own gear whose device was lost and of which nobody wrote down anything. */
export default {
  version: PURGE_ORPHAN_OWNED_GEAR_VERSION,
  migrate: migratePurgeOrphanOwnedGearV23,
} satisfies Migration
