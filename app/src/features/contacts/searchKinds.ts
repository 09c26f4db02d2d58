import { BookUser } from 'lucide-react'
import { getContacts } from '@/core/contacts'
import { waysToDial } from '@/core/contacts/waysToDial'
import { fieldMatcher, searchKind } from '@/core/search'
import { departmentLabel, departmentOfPerson, roleInAllWords } from '@/data/collab'
import { allRolesOf, emailsOf, isCompany, phonesOf } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'

const matchContact = fieldMatcher((contact: Contact) => [
  { key: 'name', value: contact.name, weight: FIELD_WEIGHTS['contact.name'] },
  {
    key: 'role',
    value: allRolesOf(contact).map(roleInAllWords).join(', '),
    shown: allRolesOf(contact).join(', '),
    weight: FIELD_WEIGHTS['contact.role'],
  },
  { key: 'company', value: contact.company, weight: FIELD_WEIGHTS.client },
  { key: 'email', value: emailsOf(contact).join(', ') },
  {
    key: 'phone',
    value: waysToDial(phonesOf(contact), contact.countryCode),
    shown: phonesOf(contact).join(', '),
    weight: 0.8,
  },
  { key: 'city', value: contact.city, weight: 0.8 },
  { key: 'notes', value: contact.notes, weight: FIELD_WEIGHTS.notes },
])

export const searchKinds = [
  searchKind<Contact>({
    id: 'contact',
    title: (t) => t('navigation.pages.contacts', 'Contacts'),
    icon: BookUser,
    order: 40,
    page: '/contacts',
    records: getContacts,
    match: matchContact,
    toResult: (contact, { t }) => {
      const [role] = allRolesOf(contact)
      const department = isCompany(contact) ? undefined : departmentOfPerson(contact)
      return {
        id: contact.id,
        name: contact.name,
        to: `/contacts?focus=contact:${encodeURIComponent(contact.id)}`,
        place: [role, contact.company].filter(Boolean).join(', '),
        role,
        department: department && departmentLabel(t, department),
        client: contact.company,
        location: contact.city,
      }
    },
  }),
]
