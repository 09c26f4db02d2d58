import { type AddressBook, contactsOfCrew } from '@/data/contacts'
import { effectiveDietary } from '@/shared/utils/dietaryProfile'
import type { CrewMember } from '@/types'

/** The crew with what the address book knows of their food, whoever has added them. */
export function withKnownFood<Member extends CrewMember>(
  crew: readonly Member[] | undefined,
  contacts: AddressBook,
): Member[] {
  const contactOf = contactsOfCrew(contacts)
  return (crew ?? []).map((member) => ({
    ...member,
    dietary: effectiveDietary(member.dietary, contactOf(member)?.dietary) ?? undefined,
  }))
}
