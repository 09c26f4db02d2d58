import { useMemo } from 'react'
import { useStore } from 'zustand'
import { useRecords } from '@/core/records'
import { getPreference, setPreferences, usePreference } from '@/core/state'
import { type AppUser, getAuthState, useAuthState } from '@/data/auth'
import type { OwnedGearShare } from '@/data/records/preference-sections/ownedGearShare'
import { type UserRentalHouse, userRentalHouses } from '@/data/records/userRentalHouses'
import { buildSelfHouse, isSelfHouse } from '@/data/rental-houses'
import { profileStore } from '@/data/user/profileStore'
import type { UserProfile } from '@/data/user/userProfile'
import { updateRentalHouse } from './houseStore'

const nothing: OwnedGearShare = {}

const houseOf = (user: AppUser | null, profile: UserProfile | null, share: OwnedGearShare) =>
  buildSelfHouse({
    uid: user?.uid,
    // The session calls people without a name by the beginning of their address, which is no name for a house.
    userProfile: profile?.uid === user?.uid ? profile : user?.fullName ? user : undefined,
    authEmail: user?.email,
    ...share,
  })

/** The signed-in person as a house that lends what they own; null without an account. */
export const getSelfHouse = (): UserRentalHouse | null =>
  houseOf(getAuthState().user, profileStore.getState().profile, getPreference('ownedGearShare', nothing))

/** The signed-in person as a house that lends what they own; null without an account. */
export function useSelfHouse(): UserRentalHouse | null {
  const { user } = useAuthState()
  const { profile } = useStore(profileStore)
  const share = usePreference('ownedGearShare', nothing)
  return useMemo(() => houseOf(user, profile, share), [user, profile, share])
}

/** How a catalogue looks to others, and what it leaves out. */
export interface CatalogueLook {
  /** Whether the catalogue of a house shows the user's own gear. */
  isLinked?: boolean
  hiddenItemIds?: string[]
  catalogAddress?: string
  catalogCategoryOrder?: string[] | null
  catalogSetsMode?: string
  catalogFreeDays?: boolean
}

/** Changes how a catalogue looks. One's own look is a preference, that of a house stands with the house. */
export function changeCatalogueLook(house: UserRentalHouse, look: CatalogueLook): void {
  const { hiddenItemIds, isLinked, ...rest } = look
  if (!isSelfHouse(house)) {
    const link = house.ownedGearLink ?? { linked: false, hiddenItemIds: [] }
    const ownedGearLink = {
      linked: isLinked ?? link.linked,
      hiddenItemIds: hiddenItemIds ?? link.hiddenItemIds,
    }
    return void updateRentalHouse(house.id, { ...rest, ownedGearLink })
  }
  const { catalogAddress, catalogCategoryOrder, catalogSetsMode, catalogFreeDays } = rest
  setPreferences((preferences) => ({
    ...preferences,
    ownedGearShare: {
      ...preferences.ownedGearShare,
      ...(hiddenItemIds && { hiddenItemIds }),
      ...(catalogAddress && { shareAddress: catalogAddress }),
      ...(catalogCategoryOrder !== undefined && { categoryOrder: catalogCategoryOrder }),
      ...(catalogSetsMode && { setsMode: catalogSetsMode }),
      ...(catalogFreeDays !== undefined && { freeDays: catalogFreeDays }),
    },
  }))
}

export const hiddenItemsOf = ({ ownedGearLink }: UserRentalHouse): readonly string[] =>
  ownedGearLink?.hiddenItemIds ?? []

/** A place where others see the user's gear. */
export interface ShareTarget {
  id: string
  name: string
  isSelf: boolean
  isExcluded: (itemId: string) => boolean
  toggle: (itemId: string) => void
}

/** The user's own share first, then the houses that show the user's gear. */
export function useShareTargets(): readonly ShareTarget[] {
  const self = useSelfHouse()
  const houses = useRecords(userRentalHouses)
  return useMemo(
    () =>
      [...(self ? [self] : []), ...houses.filter(({ ownedGearLink }) => ownedGearLink?.linked)].map(
        (house) => {
          const hidden = hiddenItemsOf(house)
          return {
            id: house.id,
            name: house.name,
            isSelf: house === self,
            isExcluded: (itemId) => hidden.includes(itemId),
            toggle: (itemId) =>
              changeCatalogueLook(house, {
                hiddenItemIds: hidden.includes(itemId)
                  ? hidden.filter((id) => id !== itemId)
                  : [...hidden, itemId],
              }),
          }
        },
      ),
    [self, houses],
  )
}
