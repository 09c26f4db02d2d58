import { dayNumber } from '@common/wallTime'
import type { AddressBook } from '@/data/contacts'
import type { Project } from '@/types'
import { buildDerivedBookings } from './availabilityBoard'

interface PersonWeek {
  /** Its Monday, counted since 1970. */
  first: number
  /** On how many of its days somebody is booked. */
  days: number
  /** What for, the longest first. */
  projects: readonly { id: string; name: string }[]
}

/** People of the crews with their booked days by weeks, the busiest first; nobody who is free all the time. */
export function crewWeeks(
  projects: readonly Project[],
  contacts: AddressBook,
  firstDay: number,
  count: number,
): { id: string; name: string; weeks: PersonWeek[] }[] {
  const people = [...buildDerivedBookings(projects, contacts).byContactId].map(([id, bookings]) => {
    const weeks = Array.from({ length: count }, (_, index): PersonWeek => {
      const first = firstDay + index * 7
      const booked = new Set<number>()
      const jobs = new Map<string, { id: string; name: string; days: number }>()
      for (const { start, end, projectId, projectName } of bookings) {
        const from = Math.max(first, dayNumber(start))
        const to = Math.min(first + 6, dayNumber(end))
        for (let day = from; day <= to; day++) booked.add(day)
        if (from > to) continue
        const job = jobs.get(projectId) ?? { id: projectId, name: projectName, days: 0 }
        jobs.set(projectId, { ...job, days: job.days + to - from + 1 })
      }
      const byLength = [...jobs.values()].sort((one, other) => other.days - one.days)
      return { first, days: booked.size, projects: byLength.map(({ id, name }) => ({ id, name })) }
    })
    return { id, name: contacts.find(id)?.name ?? '', weeks }
  })
  const daysOf = ({ weeks }: (typeof people)[number]) => weeks.reduce((sum, { days }) => sum + days, 0)
  return people
    .filter((person) => person.name && daysOf(person))
    .sort((one, other) => daysOf(other) - daysOf(one) || one.name.localeCompare(other.name))
}
