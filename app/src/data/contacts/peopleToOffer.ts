import type { Contact } from '@/data/records/contacts'
import type { HandoverPerson } from '@/data/records/rentalTransactions'
import type { CrewMember } from '@/types'
import { emailsOf, phonesOf, plainEmail, plainName, shownRole } from './people'

export interface OfferedPerson extends Required<HandoverPerson> {
  id: string
}

/** The crew of a project, then the other contacts: each person once, with what either of both knows. */
export function peopleToOffer(crew: readonly CrewMember[], contacts: readonly Contact[]): OfferedPerson[] {
  const people = new Map<string, OfferedPerson>()
  const idsByEmail = new Map<string, string>()
  const idsByName = new Map<string, string>()

  const findSame = ({ id, name, email }: OfferedPerson, emails: readonly string[]) => {
    const sameId = emails.map((each) => idsByEmail.get(plainEmail(each))).find(Boolean)
    const known = people.get(id) ?? people.get(sameId ?? '')
    if (known) return known
    // Two people may have one name: it only tells who somebody is where one of them has no e-mail.
    const namesake = people.get(idsByName.get(plainName(name)) ?? '')
    return namesake && !(email && namesake.email) ? namesake : undefined
  }
  const add = (person: OfferedPerson, emails: readonly string[]) => {
    if (!person.name.trim()) return
    const known = findSame(person, emails)
    const next = known
      ? {
          ...known,
          email: known.email || person.email,
          phone: known.phone || person.phone,
          role: known.role || person.role,
          company: known.company || person.company,
        }
      : person
    people.set(next.id, next)
    for (const email of emails) idsByEmail.set(plainEmail(email), next.id)
    idsByName.set(plainName(person.name), next.id)
  }

  for (const { id, contactId, name = '', email = '', phone = '', role = '', company = '' } of crew)
    add({ id: contactId || id, name, email, phone, role, company }, email ? [email] : [])
  for (const contact of contacts) {
    const { id, name, company = '' } = contact
    const emails = emailsOf(contact)
    const [email = ''] = emails
    const [phone = ''] = phonesOf(contact)
    add({ id, name, email, phone, role: shownRole(contact), company }, emails)
  }
  return [...people.values()]
}
