import { useMemo } from 'react'
import { useRememberedItems } from '@/core/projects'
import { getAppState, useAppState } from '@/core/state'
import { useTranslation } from '@/i18n'
import { useAuthContext, useDeviceContext } from '@/shared/contexts/appContexts'
import { generateId } from '@/shared/utils/generateId'
import { nameOfOwnedGear } from '@/shared/utils/project/ownedGear'
import { colorForKey } from '@/shared/utils/project/providers'
import type { GearItem, LibraryItem, OwnedGearItem } from '@/types'
import {
  applyOwnedSource,
  autoAssignOwnedProvider,
  devicesToGearItems,
  makeOwnerStamp,
  matchOwnedGear,
  summarizeGearItem,
} from '../../utils'
import { withSlots } from './cameraSlots'
import { buildSuggestionIndex, findNamed, findSuggestions, type GearSuggestion } from './gearSuggestions'

/** The catalogue's notes speak to its editors, not to a rental house. */
const withoutNotes = (device: LibraryItem): LibraryItem => ({ ...device, notes: '' })

interface NewRowOptions {
  quantity?: number
  /** The label of the camera that gets all units. */
  camera?: string
}

/** Suggestions for a new row, and the rows that come of them. */
export function useNewRows() {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  const { stockDeviceLibrary } = useDeviceContext()
  const customDevices = useAppState(({ deviceLibrary }) => deviceLibrary.items)
  const favoriteIds = useAppState(({ deviceLibrary }) => deviceLibrary.favoriteIds)
  const ownedGear = useAppState((state) => state.ownedGear)
  const remembered = useRememberedItems()
  const index = useMemo(
    () =>
      buildSuggestionIndex({
        ownedGear,
        devices: [...customDevices, ...stockDeviceLibrary],
        remembered,
        favoriteIds: favoriteIds ?? [],
      }),
    [ownedGear, customDevices, stockDeviceLibrary, remembered, favoriteIds],
  )

  return useMemo(() => {
    const ownerStamp = makeOwnerStamp(user?.uid, user?.displayName)
    const sourceLabel = t('provider.owned', 'Owned')
    /** What the user owns is on the list as theirs without another step. */
    const supplied = (item: GearItem): GearItem => {
      const ownedRows = matchOwnedGear(item, getAppState().ownedGear)
      const color = ownedRows[0] && colorForKey(ownedRows[0].id)
      return autoAssignOwnedProvider(item, { ownedRows, color, sourceLabel, ownerStamp }) ?? item
    }
    const fromSuggestion = (
      { name, device, ownedGear: source, remembered: known }: GearSuggestion,
      { quantity = 1, camera }: NewRowOptions = {},
    ): GearItem => {
      const deviceId = device?.id ?? known?.deviceLibraryItemId
      const item: GearItem = {
        id: generateId(),
        name,
        quantity,
        details:
          known?.details ||
          device?.details ||
          summarizeGearItem(device?.isStock ? withoutNotes(device) : device),
        notes: '',
        status: 'needed',
        providerAssignments: [],
        ...(deviceId && { deviceLibraryItemId: deviceId }),
      }
      if (source && !device)
        applyOwnedSource(item, { ...source, _source: 'owned_user', _sourceLabel: sourceLabel }, ownerStamp)
      const row = supplied(item)
      return camera
        ? withSlots(
            row,
            Array.from({ length: Math.max(1, Math.trunc(quantity)) }, () => camera),
          )
        : row
    }
    return {
      find: (query: string) => findSuggestions(index, query),
      fromSuggestion,
      /** A row as it was typed; under the exact name of a known device it stands for that. */
      fromText: (text: string, options?: NewRowOptions): GearItem => {
        const name = text.trim()
        const known = findNamed(index, name)
        return fromSuggestion(known ?? { id: '', name, category: '', owned: 0, isFavorite: false }, options)
      },
      fromOwnedGear: (record: OwnedGearItem): GearItem =>
        fromSuggestion({
          id: record.id,
          name: nameOfOwnedGear(record),
          category: '',
          owned: 1,
          ownedGear: record,
          isFavorite: false,
        }),
      fromDevices: (devices: unknown): GearItem[] => devicesToGearItems(devices).map(supplied),
    }
  }, [index, t, user])
}
