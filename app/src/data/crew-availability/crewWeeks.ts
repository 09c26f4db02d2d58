import { bookedCrew } from '@/data/calendar'
import { type AddressBook, contactsOfCrew, plainName } from '@/data/contacts'
import type { Project } from '@/types'

interface PersonWeek {
  /** Its Monday, counted since 1970. */
  first: number
  /** On how many of its days somebody is booked. */
  days: number
  /** What for, the longest first. */
  projects: readonly { id: string; name: string }[]
}

interface BookedPerson {
  id: string
  name: string
  jobs: { project: Project; days: readonly number[] }[]
}

/** Everybody of the crews once: the people of a colleague's project are in their address book, or in none. */
function bookedPersons(projects: readonly Project[], contacts: AddressBook): BookedPerson[] {
  const people = new Map<string, BookedPerson>()
  const contactOf = contactsOfCrew(contacts)
  for (const project of projects) {
    for (const { member, days } of bookedCrew(project)) {
      const contact = contactOf(member)
      const name = contact?.name || member.name?.trim()
      if (!name) continue
      const id = contact?.id ?? plainName(name)
      const person = people.get(id) ?? { id, name, jobs: [] }
      person.jobs.push({ project, days })
      people.set(id, person)
    }
  }
  return [...people.values()]
}

function weekOfPerson({ jobs }: BookedPerson, first: number): PersonWeek {
  const booked = jobs
    .map(({ project, days }) => ({ project, days: days.filter((day) => day >= first && day < first + 7) }))
    .filter(({ days }) => days.length)
    .sort((one, other) => other.days.length - one.days.length)
  const projects = new Map(booked.map(({ project: { id, name } }) => [id, { id, name }]))
  return { first, days: new Set(booked.flatMap(({ days }) => days)).size, projects: [...projects.values()] }
}

/** People of the crews with their booked days by weeks, the busiest first; nobody who is free all the time. */
export function crewWeeks(
  projects: readonly Project[],
  contacts: AddressBook,
  firstDay: number,
  count: number,
): { id: string; name: string; weeks: PersonWeek[] }[] {
  const people = bookedPersons(projects, contacts).map((person) => ({
    id: person.id,
    name: person.name,
    weeks: Array.from({ length: count }, (_, index) => weekOfPerson(person, firstDay + index * 7)),
  }))
  const daysOf = ({ weeks }: (typeof people)[number]) => weeks.reduce((sum, { days }) => sum + days, 0)
  return people
    .filter(daysOf)
    .sort((one, other) => daysOf(other) - daysOf(one) || one.name.localeCompare(other.name))
}
