/*
 * Gathers what suggestions for new rows draw on, such as owned gear, library devices, remembered
 * items and favourites, and passes it to createNewRows together with the owner of the user's gear.
 * Both hooks memoise their results, and the second depends on the first: a new owner object means
 * that the rows are made anew.
 */
import { useMemo } from 'react'
import { ownPerson } from '@/core/companies'
import { useRememberedItems } from '@/core/projects'
import { useAppState } from '@/core/state'
import { makeOwnerStamp, type RowOwner } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { useDeviceReader } from '@/shared/hooks/device/useLibraryDevices'
import { createNewRows } from './createNewRows'

/** Whose gear a row from the user's own shelf is. */
export function useRowOwner(): RowOwner {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  return useMemo(
    () => ({
      sourceLabel: t('provider.owned', 'Owned'),
      ownerStamp: makeOwnerStamp(user?.uid, ownPerson().name),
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
    // The empty list for missing favourites is made inside the memo; made outside, it would be a
    // new dependency in each render and defeat the memo.
    const sources = { ownedGear, readDevices, remembered, favoriteIds: favoriteIds ?? [], t }
    return createNewRows(sources, owner, titleOf)
  }, [ownedGear, readDevices, titleOf, remembered, favoriteIds, owner, t])
}
