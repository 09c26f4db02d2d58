import { BookUser } from 'lucide-react'
import { getContacts } from '@/core/contacts'
import { fieldMatcher, searchKind } from '@/core/search'
import { departmentLabel, departmentOfPerson } from '@/data/collab'
import { allRolesOf, emailsOf, isCompany, phonesOf } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'

/** As one dials it within the country: "+49 170 555" is "0170555", too. */
const withinCountry = (phone: string) => {
  const [international, number = ''] = /^(?:\+|00)(?:4[139]|\d{1,3}(?=\D))\D*0?(.*)/.exec(phone.trim()) ?? []
  return international ? [`0${number.replace(/\D/g, '')}`] : []
}

const matchContact = fieldMatcher((contact: Contact) => [
  { key: 'name', value: contact.name, weight: FIELD_WEIGHTS['contact.name'] },
  { key: 'role', value: allRolesOf(contact).join(', '), weight: FIELD_WEIGHTS['contact.role'] },
  { key: 'company', value: contact.company, weight: FIELD_WEIGHTS.client },
  { key: 'email', value: emailsOf(contact).join(', ') },
  {
    key: 'phone',
    value: phonesOf(contact)
      .flatMap((phone) => [phone, ...withinCountry(phone)])
      .join(', '),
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
