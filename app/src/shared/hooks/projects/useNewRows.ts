import { useMemo } from 'react'
import { useRememberedItems } from '@/core/projects'
import { getAppState, useAppState } from '@/core/state'
import { nameOfOwnedGear } from '@/data/owned-gear'
import {
  buildSuggestionIndex,
  findNamed,
  findSuggestions,
  type GearSuggestion,
  isMeantBy,
  makeOwnerStamp,
  makeRow,
  type RowOwner,
  type SuggestionIndex,
} from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { deviceSearchOf, useDeviceReader } from '@/shared/hooks/device/useLibraryDevices'
import type { GearItem } from '@/types'

interface NewRowOptions {
  quantity?: number
  camera?: string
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
  const owner = useRowOwner()
  const readDevices = useDeviceReader()
  const favoriteIds = useAppState(({ deviceLibrary }) => deviceLibrary.favoriteIds)
  const ownedGear = useAppState((state) => state.ownedGear)
  const remembered = useRememberedItems()

  return useMemo(() => {
    let built: SuggestionIndex | undefined
    // Thousands of devices: only once somebody types.
    const index = () => {
      built ??= buildSuggestionIndex({
        ownedGear,
        devices: readDevices(),
        remembered,
        favoriteIds: favoriteIds ?? [],
      })
      return built
    }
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
      find: (query: string) =>
        query ? findSuggestions(index(), query, { findDevices: deviceSearchOf(readDevices()).find }) : [],
      /** Whether a text names this suggestion, so that it is taken without being chosen. */
      isMeant: (text: string, suggestion: GearSuggestion) => isMeantBy(index(), text, suggestion),
      fromSuggestion,
      /** A row as it was typed; under the exact name of a known device it stands for that. */
      fromText: (text: string, options?: NewRowOptions): GearItem => {
        const name = text.trim()
        const known = findNamed(index(), name)
        return known
          ? fromSuggestion(known, options)
          : makeRow({ name, ...options }, owner, getAppState().ownedGear)
      },
      fromOwnedGear: (record: OwnedGearItem): GearItem =>
        makeRow({ name: nameOfOwnedGear(record), ownedGear: record }, owner, getAppState().ownedGear),
    }
  }, [ownedGear, readDevices, remembered, favoriteIds, owner])
}
