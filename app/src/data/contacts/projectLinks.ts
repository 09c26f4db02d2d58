import { isLiveProject } from '@/data/projects'
import type { Contact } from '@/data/records/contacts'
import { mapList } from '@/shared/utils/shape'
import type { CrewMember, Project } from '@/types'
import type { AddressBook } from './addressBook'
import { withClientName } from './client'
import { emailsOf, nameWordsKey, phoneKey, phonesOf, plainEmail, plainName, shownRole } from './people'

/** Every contact that a project names. */
export function contactIdsReferencedByProject(project: Project): Set<string> {
  const ids = [
    project.productionContactId,
    ...[...(project.crew ?? []), ...(project.temporaryCrew ?? [])].map(({ contactId }) => contactId),
    ...(project.embeddedContacts ?? []).map(({ id }) => id),
    ...[...project.categories, ...project.temporaryGear].flatMap(({ items }) =>
      items.flatMap(({ providerAssignments = [] }) =>
        providerAssignments.map(({ crewMemberId }) => crewMemberId),
      ),
    ),
  ]
  return new Set(ids.filter((id): id is string => typeof id === 'string' && id !== ''))
}

/** A namesake with another address or number is somebody else. */
const contradicts = (member: CrewMember, contact: Contact): boolean => {
  const isOther = (value: string, known: readonly string[]) =>
    Boolean(value) && known.length > 0 && !known.includes(value)
  return (
    isOther(plainEmail(member.email), emailsOf(contact).map(plainEmail)) ||
    isOther(phoneKey(member.phone), phonesOf(contact).map(phoneKey).filter(Boolean))
  )
}

export interface AutoLinkStats {
  matched: number
  multiMatchSkipped: number
  noMatchSkipped: number
}

/** Finds the one contact of somebody's name, as it stands or written in another way; null where several have it. */
function findNamesakes(contacts: readonly Contact[]) {
  const byName = new Map<string, Contact | null>()
  const byKey = new Map<string, Contact | null>()
  for (const contact of contacts) {
    const name = plainName(contact.name)
    const key = nameWordsKey(name)
    if (name) byName.set(name, byName.has(name) ? null : contact)
    if (key) byKey.set(key, byKey.has(key) ? null : contact)
  }
  return (member: CrewMember): Contact | null | undefined => {
    const name = plainName(member.name)
    const contact = byName.has(name) ? byName.get(name) : byKey.get(nameWordsKey(name))
    return contact && contradicts(member, contact) ? undefined : contact
  }
}

/**
 * Finds the contact of somebody on a crew: by its link, or by name where a colleague has typed them, or linked a contact of
 * their own.
 */
export function contactsOfCrew({ find, shown }: AddressBook) {
  const namesakeOf = findNamesakes(shown)
  return (member: CrewMember): Contact | undefined =>
    find(member.contactId) ?? namesakeOf(member) ?? undefined
}

/** Links crew that was typed by hand to the one contact of its name. */
export function autoLinkCrewToContacts(projects: readonly Project[], contacts: readonly Contact[]) {
  const stats: AutoLinkStats = { matched: 0, multiMatchSkipped: 0, noMatchSkipped: 0 }
  const namesakeOf = findNamesakes(contacts)
  const link = (member: CrewMember): CrewMember => {
    if (member.contactId || !plainName(member.name)) return member
    const contact = namesakeOf(member)
    if (contact === null) stats.multiMatchSkipped++
    else if (!contact) stats.noMatchSkipped++
    else {
      stats.matched++
      return { ...member, contactId: contact.id }
    }
    return member
  }
  const updated = contacts.length
    ? projects.filter(isLiveProject).flatMap((project): Project[] => {
        const crew = mapList(project.crew ?? [], link)
        return crew === (project.crew ?? crew) ? [] : [{ ...project, crew }]
      })
    : []
  return { updated, stats }
}

interface Shown {
  name: string
  email: string
  phone: string
  role: string
}
const shownOf = (contact: Contact): Shown => ({
  name: contact.name,
  email: emailsOf(contact)[0] ?? '',
  phone: phonesOf(contact)[0] ?? '',
  role: shownRole(contact),
})

/**
 * The project with what has changed about a contact. Somebody may have another role, address or number there: only a
 * row that still says what the contact said before takes over the new one.
 */
export function withContactEdit(
  project: Project,
  before: Contact,
  after: Contact,
  book: AddressBook,
): Project {
  const old = shownOf(before)
  const next = shownOf(after)
  const changed = (['name', 'email', 'phone', 'role'] as const).filter((field) => old[field] !== next[field])
  const named = withClientName(project, before, after, book)
  if (!changed.length) return named
  const edit = <Member extends CrewMember>(member: Member): Member => {
    if (book.find(member.contactId)?.id !== after.id) return member
    const fields = changed.filter(
      (field) => member[field] !== next[field] && (field === 'name' || (member[field] ?? '') === old[field]),
    )
    return fields.length
      ? { ...member, ...Object.fromEntries(fields.map((field) => [field, next[field]])) }
      : member
  }
  const crew = project.crew && mapList(project.crew, edit)
  const temporaryCrew = project.temporaryCrew && mapList(project.temporaryCrew, edit)
  return crew === project.crew && temporaryCrew === project.temporaryCrew
    ? named
    : { ...named, ...(crew && { crew }), ...(temporaryCrew && { temporaryCrew }) }
}
