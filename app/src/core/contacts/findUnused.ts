import { getRecords } from '@/core/records'
import { referencedIds } from '@/core/records/referencedIds'
import { isCompany, plainName } from '@/data/contacts'
import { contactMergeMap } from '@/data/records/contactMergeMap'
import { type Contact, contacts } from '@/data/records/contacts'
import { getAddressBook } from './readContacts'

/**
 * Contacts that no project, paper, rental or company names. The user's own, production companies, favorites and people
 * with whom the user is connected always stay.
 */
export async function findUnusedContacts(): Promise<readonly Contact[]> {
  const { shown, find } = getAddressBook()
  const ids = await referencedIds(contacts.key, [contactMergeMap.key])
  const used = new Set([...ids].map((id) => find(id)?.id))
  const employers = new Set(getRecords(contacts).map(({ company }) => plainName(company)))
  return shown.filter(
    (contact) =>
      !used.has(contact.id) &&
      !contact.isProfileContact &&
      !contact.isFavorite &&
      !contact.linked_user_id &&
      contact.type !== 'production_company' &&
      !(isCompany(contact) && employers.has(plainName(contact.name))),
  )
}
