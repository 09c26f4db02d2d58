import { createContext, useContext } from 'react'
import { colorForKey, providerAssignmentKey, providerColors } from '@/shared/utils/project/providers'
import type { ProviderAssignment } from '@/types'

/** What a provider's colour is made of: the same provider has the same dot in every row. */
const colorSeed = (assignment: ProviderAssignment): string =>
  assignment.rentalHouseIds?.[0] ||
  assignment.crewMemberId ||
  assignment._sharedFromUserId ||
  assignment.ownerUid ||
  providerAssignmentKey(assignment) ||
  ''

/** The place of the provider's colour in the palette, from 1. */
export const providerColorOf = (assignment: ProviderAssignment): number =>
  (providerColors as readonly string[]).indexOf(colorForKey(colorSeed(assignment))) + 1

/** Names a provider as its own record is called now. */
export const ProviderNameContext = createContext<(assignment: ProviderAssignment) => string>(() => '')

export const useProviderName = () => useContext(ProviderNameContext)
