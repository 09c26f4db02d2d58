import type { Contact } from '@/data/records/contacts'
import { rankMatches } from '@/shared/utils/searchUtils'
import { isNameBegun } from './people'

/** Whom somebody may mean who has typed a name: those who are called so, then those who work there or live there. */
export function rankContacts(contacts: readonly Contact[], typed: string): Contact[] {
  const found = rankMatches(contacts, typed, (one) => [one.name, one.company, one.city])
  const isCalledSo = ({ name }: Contact) => isNameBegun(typed, name)
  return [...found.filter(isCalledSo), ...found.filter((contact) => !isCalledSo(contact))]
}
