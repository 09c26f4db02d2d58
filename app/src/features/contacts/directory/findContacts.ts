import { groupBy } from '@common/groupBy'
import {
  CREW_DEPARTMENT_ORDER,
  type CrewDepartment,
  departmentLabel,
  departmentOfPerson,
  departmentsOfPerson,
  roleInAllWords,
} from '@/data/collab'
import { allRolesOf, emailsOf, isCompany, nationalNumber, phonesOf, plainName } from '@/data/contacts'
import type { Contact } from '@/data/records/contacts'
import type { Locale, Translate } from '@/i18n'
import type { ListGroup } from '@/shared/components/ListPage'
import { type ListSearch, searchTexts } from '@/shared/utils/searchUtils'

export interface DirectoryView {
  part: 'all' | 'favorites' | 'people' | 'companies'
  department?: CrewDepartment
}

export type ContactOrder = 'department' | 'name' | 'company' | 'edited'

export const wholeDirectory: DirectoryView = { part: 'all' }

const isInView = (contact: Contact, { part, department }: DirectoryView): boolean => {
  if (part === 'favorites' && !contact.isFavorite) return false
  if (part === 'people' && isCompany(contact)) return false
  if (part === 'companies' && !isCompany(contact)) return false
  return !department || (!isCompany(contact) && departmentsOfPerson(contact).includes(department))
}

export const filterContacts = (contacts: readonly Contact[], view: DirectoryView): readonly Contact[] =>
  view.part === 'all' && !view.department ? contacts : contacts.filter((contact) => isInView(contact, view))

const number = /^[\d\s()+/.-]{3,}$/

const digitsOf = (text: string) => text.replace(/\D/g, '')

/** Finds people by what is known of them; a number in whatever way it is written. */
export function contactSearch(t: Translate): ListSearch<Contact> {
  const byTexts = searchTexts((contact: Contact) => {
    const departments = isCompany(contact) ? [] : departmentsOfPerson(contact)
    return [
      contact.name,
      ...allRolesOf(contact).map(roleInAllWords),
      ...departments.map((department) => departmentLabel(t, department)),
      contact.company,
      contact.city,
      ...emailsOf(contact),
    ]
  })
  const search = (contacts: readonly Contact[], query: string) => {
    if (!number.test(query.trim())) return byTexts(contacts, query)
    const typed = digitsOf(query).replace(/^0+/, '')
    const within = nationalNumber(query) || typed
    return contacts.filter((contact) =>
      phonesOf(contact).some(
        (phone) => digitsOf(phone).includes(typed) || nationalNumber(phone).includes(within),
      ),
    )
  }
  return Object.assign(search, { prepare: byTexts.prepare })
}

const collators = new Map<Locale, Intl.Collator>()
const collatorOf = (locale: Locale) => {
  const collator = collators.get(locale) ?? new Intl.Collator(locale, { numeric: true })
  collators.set(locale, collator)
  return collator
}

/** The list in its order, cut into departments, companies or letters. Of one `department` alone, all stand there. */
export function groupContacts(
  contacts: readonly Contact[],
  order: ContactOrder,
  { t, locale, department }: { t: Translate; locale: Locale; department?: CrewDepartment | undefined },
): ListGroup<Contact>[] {
  const { compare } = collatorOf(locale)
  if (order === 'edited') {
    return [
      {
        id: 'edited',
        entries: contacts.toSorted((a, b) => compare(b.updated_at ?? '', a.updated_at ?? '')),
      },
    ]
  }
  const sorted = contacts.toSorted((a, b) => compare(a.name, b.name))
  const titled = (groups: ReadonlyMap<string, Contact[]>, titles: readonly (readonly [string, string])[]) =>
    titles.flatMap(([id, title]) => {
      const members = groups.get(id)
      return members ? [{ id, title, entries: members }] : []
    })
  if (order === 'department') {
    const groups = groupBy(sorted, (contact) =>
      isCompany(contact) ? 'companies' : (department ?? departmentOfPerson(contact) ?? 'others'),
    )
    return titled(groups, [
      ...CREW_DEPARTMENT_ORDER.map((key) => [key, departmentLabel(t, key)] as const),
      ['others', t('contacts.others', 'Without department')],
      ['companies', t('contacts.companies', 'Companies')],
    ])
  }
  if (order === 'company') {
    const groups = groupBy(sorted, (contact) =>
      plainName(isCompany(contact) ? contact.name : contact.company),
    )
    const titles = [...groups].map(([id, [first]]): [string, string] => [
      id,
      id
        ? ((first && isCompany(first) ? first.name : first?.company) ?? id)
        : t('contacts.noCompany', 'No company'),
    ])
    return titled(
      groups,
      titles.sort(([a, one], [b, other]) => Number(!a) - Number(!b) || compare(one, other)),
    )
  }
  const letterOf = ({ name }: Contact) => {
    const letter = name.trim().normalize('NFD').charAt(0).toUpperCase()
    return /\p{L}/u.test(letter) ? letter : '#'
  }
  const groups = groupBy(sorted, letterOf)
  return titled(
    groups,
    [...groups.keys()].sort(compare).map((letter) => [letter, letter]),
  )
}
