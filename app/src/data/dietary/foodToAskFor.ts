import type { AddressBook } from '@/data/contacts'
import { normalizeDietaryProfile } from '@/shared/utils/dietaryProfile'
import type { CrewMember } from '@/types'

/**
 * Who may have an allergy that this device doesn't know: their contact stands in the address book of the colleague who
 * added them, and nothing in the project.
 */
export const foodToAskFor = (
  crew: readonly CrewMember[] | undefined,
  contacts: AddressBook,
): readonly CrewMember[] =>
  (crew ?? []).filter(
    ({ contactId, dietary }) => contactId && !contacts.find(contactId) && !normalizeDietaryProfile(dietary),
  )
