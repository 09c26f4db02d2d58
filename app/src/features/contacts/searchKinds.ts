import { BookUser } from 'lucide-react'
import { getContacts } from '@/core/contacts'
import { getSingle } from '@/core/records'
import { fieldMatcher, searchKind } from '@/core/search'
import { departmentLabel, departmentOfPerson, roleInAllWords } from '@/data/collab'
import { allRolesOf, emailsOf, isCompany, isFromAbroad, nationalNumber, phonesOf } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import { preferences } from '@/data/records/preferences'
import { defaultRegion, placeOfRegion } from '@/data/time-tracking'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'

/** By which number one calls the countries from abroad. */
const callingCodes: Readonly<Record<string, string>> = {
  AT: '43',
  CH: '41',
  DE: '49',
  ES: '34',
  FR: '33',
  GB: '44',
  IT: '39',
  US: '1',
}

/** The other way to dial it: "+49 170 555" is "0170555" within the country, and the other way round. */
function dialledOtherwise(phone: string, countryCode: string | undefined): string {
  const number = nationalNumber(phone)
  if (isFromAbroad(phone)) return `0${number}`
  const { country } = placeOfRegion(getSingle(preferences).calendarRegion || defaultRegion)
  const code = callingCodes[countryCode || country]
  return code ? `+${code}${number}` : ''
}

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
    value: phonesOf(contact)
      .flatMap((phone) => [phone, dialledOtherwise(phone, contact.countryCode)])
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
