import { toDay } from '@common/wallTime'
import { bookedPeople } from '@/data/calendar'
import { type AddressBook, isCompany, plainName, rolesOf } from '@/data/contacts'
import { isLiveProject } from '@/data/projects'
import type { Contact } from '@/data/records/contacts'
import type { CrewAvailabilityNote } from '@/data/records/crewAvailabilityNotes'
import { runsOf } from '@/shared/utils/dayRuns'
import type { CrewMember, DatePeriod, Project } from '@/types'
import type { CrewUnavailability } from './availabilityRows'

/** Days in a row on which a project needs somebody. */
export interface Booking {
  start: string
  end: string
  projectId: string
  projectName: string
}

/** Somebody of a crew who has no contact yet. */
export interface UnlinkedCrew {
  name: string
  roles: Set<string>
  projects: Set<string>
}

/** When somebody can't come to a project, as its crew says. */
const awayFrom = ({ crewSchedule }: Project, { id, unavailablePeriods = [] }: CrewMember): DatePeriod[] => [
  ...unavailablePeriods.flatMap(({ start, end }) =>
    start || end ? { start: start || end, end: end || start } : [],
  ),
  ...Object.entries(crewSchedule?.[id] ?? {}).flatMap(([day, status]) =>
    status === 'unavailable' ? { start: day, end: day } : [],
  ),
]

export function buildDerivedBookings(projects: readonly Project[], contacts: AddressBook) {
  const byContactId = new Map<string, Booking[]>()
  const awayByContactId = new Map<string, DatePeriod[]>()
  const unlinked = new Map<string, UnlinkedCrew>()
  for (const project of projects.filter(isLiveProject)) {
    const projectName = project.name || 'Untitled'
    for (const { id, days } of bookedPeople(project, contacts)) {
      // A shoot in March and in August leaves the summer free.
      for (const [first, last] of runsOf(days)) {
        const booking = { start: toDay(first), end: toDay(last), projectId: project.id, projectName }
        byContactId.set(id, [...(byContactId.get(id) ?? []), booking])
      }
    }
    for (const member of [...(project.crew ?? []), ...(project.temporaryCrew ?? [])]) {
      const id = contacts.find(member.contactId)?.id
      if (id) awayByContactId.set(id, [...(awayByContactId.get(id) ?? []), ...awayFrom(project, member)])
    }
    if (!project.shootSchedule?.shootingPeriods.some(({ start }) => start)) continue
    for (const member of project.crew ?? []) {
      const name = member.name?.trim()
      if (member.contactId || !name) continue
      const key = plainName(name)
      const entry = unlinked.get(key) ?? { name, roles: new Set(), projects: new Set() }
      for (const role of rolesOf(member)) entry.roles.add(role)
      entry.projects.add(projectName)
      unlinked.set(key, entry)
    }
  }
  return { byContactId, awayByContactId, unlinked }
}

interface RosterInput {
  contacts: readonly Contact[]
  connectedUserIds: readonly string[]
  bookedContactIds: Iterable<string>
  notedContactIds: Iterable<string>
}

/** Whom the board shows. An account belongs to a contact only by its link, never by a name. */
export function resolveCrewRoster({
  contacts,
  connectedUserIds,
  bookedContactIds,
  notedContactIds,
}: RosterInput) {
  const contactById = new Map(contacts.filter(({ id }) => id).map((contact) => [contact.id, contact]))
  const linked = contacts.flatMap(({ id, linked_user_id }): [string, string][] =>
    id && linked_user_id ? [[linked_user_id, id]] : [],
  )
  const contactIdByUserId = new Map(linked)
  const linkedUserIdByContactId = new Map(linked.map(([userId, id]) => [id, userId]))
  const wanted = [
    ...bookedContactIds,
    ...notedContactIds,
    ...connectedUserIds.flatMap((userId) => contactIdByUserId.get(userId) ?? []),
  ]
  const isPerson = (id: string) => {
    const contact = contactById.get(id)
    return contact !== undefined && !isCompany(contact)
  }
  return { roster: new Set(wanted.filter(isPerson)), contactById, contactIdByUserId, linkedUserIdByContactId }
}

/** Without a booking somebody is free only where they tell when they are away. */
export type DayState = 'free' | 'unknown' | 'booked' | 'double_booked' | 'unavailable' | 'conflict'

export interface DayCell {
  date: string
  status: DayState
  projects: { id: string; name: string }[]
  source: 'published' | 'note' | null
  reason: string
}

interface DayInput {
  day: string
  bookings: readonly Booking[]
  notes: readonly Pick<CrewAvailabilityNote, 'start' | 'end' | 'reason'>[]
  /** When they can't come to a project: another one may be why. */
  awayFromProjects?: readonly DatePeriod[]
  /** Missing where they have told nothing. */
  published?: readonly Pick<CrewUnavailability, 'start' | 'end' | 'reason'>[] | undefined
}

/** What is known of somebody's day. What they say themselves counts before the user's own notes. */
export function mergeAvailabilityLayers({
  day,
  bookings,
  notes,
  awayFromProjects = [],
  published,
}: DayInput): DayCell {
  const covers = ({ start, end }: { start: string; end: string }) => start <= day && day <= end
  const projects = [
    ...new Map(
      bookings.filter(covers).map(({ projectId: id, projectName: name }) => [id, { id, name }]),
    ).values(),
  ]
  const told = published?.find(covers)
  const isAwayFromOne = !projects.length && awayFromProjects.some(covers)
  const away = told ?? notes.find(covers) ?? (isAwayFromOne ? { reason: '' } : undefined)
  const source = away ? (told ? 'published' : 'note') : null
  const status: DayState = away
    ? projects.length
      ? 'conflict'
      : 'unavailable'
    : projects.length > 1
      ? 'double_booked'
      : projects.length
        ? 'booked'
        : published
          ? 'free'
          : 'unknown'
  return { date: day, status, projects, source, reason: away?.reason ?? '' }
}
