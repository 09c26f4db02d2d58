import { useMemo } from 'react'
import { useRememberedItems } from '@/core/projects'
import { getAppState, useAppState } from '@/core/state'
import { type GearSuggestion, makeOwnerStamp, makeRow, type RowOwner } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { useDeviceReader } from '@/shared/hooks/device/useLibraryDevices'
import type { GearItem } from '@/types'
import { createSuggester } from './createSuggester'

interface NewRowOptions {
  quantity?: number
  camera?: string
}

interface TypedRowOptions extends NewRowOptions {
  /** What is called so, where that was looked up already; null for nothing. */
  named?: GearSuggestion | null
}

/** Whose gear a row from the user's own shelf is. */
export function useRowOwner(): RowOwner {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  return useMemo(
    () => ({
      sourceLabel: t('provider.owned', 'Owned'),
      ownerStamp: makeOwnerStamp(user?.uid, user?.displayName),
    }),
    [t, user],
  )
}

/** Suggestions for a new row, and the rows that come of them. */
export function useNewRows() {
  const { t } = useTranslation()
  const owner = useRowOwner()
  const readDevices = useDeviceReader()
  const titleOf = useGearTitle()
  const favoriteIds = useAppState(({ deviceLibrary }) => deviceLibrary.favoriteIds)
  const ownedGear = useAppState((state) => state.ownedGear)
  const remembered = useRememberedItems()

  return useMemo(() => {
    const suggester = createSuggester({
      ownedGear,
      readDevices,
      remembered,
      favoriteIds: favoriteIds ?? [],
      t,
    })
    const fromSuggestion = (
      { name, device, ownedGear: own, remembered: known }: GearSuggestion,
      options?: NewRowOptions,
    ): GearItem =>
      makeRow(
        {
          name,
          device,
          deviceId: device?.id ?? known?.deviceLibraryItemId,
          details: known?.details,
          ownedGear: own,
          ...options,
        },
        owner,
        getAppState().ownedGear,
      )
    return {
      ...suggester,
      fromSuggestion,
      /** A row as it was typed; under the exact name of a known device it stands for that. */
      fromText: (text: string, { named, ...options }: TypedRowOptions = {}): GearItem => {
        const name = text.trim()
        const known = named === undefined ? suggester.findByName(name) : named
        return known
          ? fromSuggestion(known, options)
          : makeRow({ name, ...options }, owner, getAppState().ownedGear)
      },
      /** Makes a row for this very item, whatever its condition: whoever calls this has asked. */
      fromOwnedGear: (record: OwnedGearItem, { name = titleOf(record), quantity = 1 } = {}): GearItem =>
        makeRow({ name, quantity, ownedGear: record, isChosen: true }, owner, getAppState().ownedGear),
    }
  }, [ownedGear, readDevices, titleOf, remembered, favoriteIds, owner, t])
}
