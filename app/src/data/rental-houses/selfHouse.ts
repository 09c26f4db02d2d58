import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { list, oneOf, trimmedText } from '@/shared/utils/shape'

export const addressChoices = ['none', 'city', 'full'] as const
export type AddressChoice = (typeof addressChoices)[number]

/** Gear sets stand nowhere, beside the items, or instead of those that belong to one. */
export const setsModes = ['off', 'with_items', 'instead_of_items'] as const
export type SetsMode = (typeof setsModes)[number]

const selfPrefix = 'self:'
export const selfHouseId = (uid: string): string => `${selfPrefix}${uid}`
export const isSelfHouse = ({ id }: Pick<UserRentalHouse, 'id'>): boolean => id.startsWith(selfPrefix)

/** A business shows where it is. One's own address would name a home full of gear. */
export const addressChoiceOf = (house: UserRentalHouse): AddressChoice =>
  oneOf(house.catalogAddress, addressChoices, isSelfHouse(house) ? 'none' : 'full')

export const setsModeOf = ({ catalogSetsMode }: UserRentalHouse): SetsMode =>
  oneOf(catalogSetsMode, setsModes, 'off')

type Profile = NonNullable<SelfHouseSources['userProfile']>

interface SelfHouseSources {
  uid: string | null | undefined
  userProfile?: {
    company?: string | null
    displayName?: string | null
    email?: string | null
    phoneNumber?: string | null
    address?: string | null
    street?: string
    houseNumber?: string
    postalCode?: string
    city?: string
  } | null
  authEmail?: string | null
  hiddenItemIds?: unknown
  shareAddress?: unknown
  categoryOrder?: unknown
  setsMode?: unknown
  freeDays?: unknown
}

/** People write their address in parts; older profiles have it in one line alone. */
function addressOf({ address, street, houseNumber, postalCode, city }: Profile): string {
  const lines = [
    [street, houseNumber],
    [postalCode, city],
  ].map((parts) => parts.filter(Boolean).join(' '))
  return lines.filter(Boolean).join(', ') || trimmedText(address)
}

/** The user as a house of their own, which lends what they own. */
export function buildSelfHouse({
  uid,
  userProfile,
  authEmail,
  hiddenItemIds,
  shareAddress,
  categoryOrder,
  setsMode,
  freeDays,
}: SelfHouseSources): UserRentalHouse | null {
  if (!uid) return null
  const { company, displayName, email, phoneNumber } = userProfile ?? {}
  const reach = trimmedText(email) || trimmedText(authEmail)
  return {
    id: selfHouseId(uid),
    isUserCreated: true,
    name: trimmedText(company) || trimmedText(displayName) || reach,
    contact_person: trimmedText(displayName),
    email: reach,
    phone: trimmedText(phoneNumber),
    website: '',
    city: '',
    country: '',
    address: addressOf(userProfile ?? {}),
    catalogAddress: oneOf(shareAddress, addressChoices, 'none'),
    catalogCategoryOrder: Array.isArray(categoryOrder) ? categoryOrder : null,
    catalogSetsMode: oneOf(setsMode, setsModes, 'off'),
    catalogFreeDays: freeDays === true,
    ownedGearLink: { linked: true, hiddenItemIds: list<string>(hiddenItemIds) },
  }
}
