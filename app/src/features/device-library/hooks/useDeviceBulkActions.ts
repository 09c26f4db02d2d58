import { putCustomDevices, removeCustomDevices } from '@/core/devices'
import { getAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import type { LibraryItem } from '@/types'
import { copyOfDevice } from '../logic/ownDevices'

const ownDevices = (ids: readonly string[]): LibraryItem[] => {
  const wanted = new Set(ids)
  return getAppState().deviceLibrary.items.filter(({ id }) => wanted.has(id))
}

/** What can be done with several devices at once. Stock devices are neither removed nor moved. */
export function useDeviceBulkActions() {
  const { t, tPlural } = useTranslation()
  const offerUndo = (message: string, onUndo: () => void) =>
    showToast({ message, action: { label: t('common.undo', 'Undo'), onClick: onUndo } })

  return {
    handleBulkDelete(ids: readonly string[]) {
      const removed = ownDevices(ids)
      if (removed.length === 0) return
      removeCustomDevices(removed.map(({ id }) => id))
      const message =
        removed.length === 1
          ? t('library.deleted', '{name} deleted', { name: removed[0]?.name })
          : t('status.bulkDeleted', '{count} devices deleted.', { count: removed.length })
      offerUndo(message, () => putCustomDevices(removed))
    },
    handleBulkMove(ids: readonly string[], category: string) {
      const moved = ownDevices(ids)
      if (moved.length === 0) return
      putCustomDevices(moved.map((device) => ({ ...device, category, subcategory: undefined })))
      offerUndo(
        tPlural('library.bulk.moved', moved.length, {
          one: '{count} device moved',
          other: '{count} devices moved',
        }),
        () => putCustomDevices(moved),
      )
    },
    handleBulkDuplicate(devices: readonly LibraryItem[]) {
      const copies = devices.map((device) => copyOfDevice(device, t))
      putCustomDevices(copies)
      offerUndo(
        tPlural('library.bulk.duplicated', copies.length, {
          one: '{count} device duplicated',
          other: '{count} devices duplicated',
        }),
        () => removeCustomDevices(copies.map(({ id }) => id)),
      )
    },
  }
}
