import { dayNumber, wallTimeOf } from '@common/wallTime'
import { isLiveProject, projectColorValue, summaryOf } from '@/data/projects'
import type { CalendarEvent } from '@/data/records/calendarEvents'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { OwnedGearTimelineEvent } from '@/data/records/timelineEvents'
import type { Project } from '@/types'
import { type GearName, gearName } from './calendarEvents'
import { isGearEventType, type ScheduleType, typeColors, typeLabel } from './eventTypes'
import { shownPeriods } from './periods'

interface EntryFacts {
  id: string
  /** The project, the own event or the gear's event that it comes from. */
  recordId: string
  projectId: string
  name: string
  /** "R G B", or a token that holds it. */
  color: string
  /** Days since 1970. */
  first: number
  last: number
  /** Where some of them are left out: those that are not. */
  days?: readonly number[]
}

export interface ScheduleEntry extends EntryFacts {
  source: 'schedule'
  type: ScheduleType
  /** The period in its list. */
  key: string
  /** Shooting days by their number in the whole production. */
  numbers?: ReadonlyMap<number, number>
}

export interface OwnEntry extends EntryFacts {
  source: 'event'
  type: 'event'
  /** Minutes since midnight of the first and last day, as clocks here show them; missing for whole days. */
  startTime?: number
  endTime?: number
  location?: string
  /** One of a series, whose days come from another calendar. */
  isRepeated?: boolean
}

export interface GearEntry extends EntryFacts {
  source: 'gear'
  type: string
}

/** What calendars show: a period of a schedule, an own event, or what happens to gear. */
export type CalendarEntry = ScheduleEntry | OwnEntry | GearEntry

/** Projects of older versions hold a hex colour. */
export function calendarColorOf({ calendarColor, color }: Pick<Project, 'calendarColor' | 'color'>): string {
  const hex = /^#([0-9a-f]{2})([0-9a-f]{2})([0-9a-f]{2})$/i.exec(calendarColor ?? '')
  return hex
    ? hex
        .slice(1)
        .map((part) => Number.parseInt(part, 16))
        .join(' ')
    : projectColorValue(calendarColor || color)
}

/** Records are frozen: what was derived from one holds until it is edited. */
function once<T extends object, Result>(derive: (record: T) => Result) {
  const known = new WeakMap<T, Result>()
  return (record: T): Result => {
    let result = known.get(record)
    if (result === undefined) {
      result = derive(record)
      known.set(record, result)
    }
    return result
  }
}

export const entriesOfProject = once((project: Project): readonly CalendarEntry[] => {
  if (!isLiveProject(project)) return []
  const { id: recordId, name } = project
  const common = {
    source: 'schedule',
    recordId,
    projectId: recordId,
    name,
    color: calendarColorOf(project),
  } as const
  const numbers = new Map(summaryOf(project).shootingDays.map((day, index) => [dayNumber(day), index + 1]))
  return shownPeriods(project)
    .filter(({ days }) => days.length > 0)
    .map(({ type, key, first, last, days }) => ({
      ...common,
      id: `${recordId}/${type}/${key}`,
      type,
      key,
      first,
      last,
      ...(days.length <= last - first && { days }),
      ...(type === 'shooting' && { numbers }),
    }))
})

/** When an own event is, as clocks here show it; null for one without a time. */
export function timesOf({ start, end }: Pick<CalendarEvent, 'start' | 'end'>) {
  const day = dayNumber(start)
  if (!Number.isNaN(day)) return { first: day, last: Math.max(day, dayNumber(end) || day) }
  const moment = new Date(start)
  if (Number.isNaN(moment.getTime())) return null
  const from = wallTimeOf(moment)
  const until = wallTimeOf(new Date(Math.max(moment.getTime(), new Date(end).getTime() || 0)))
  const first = dayNumber(from.day)
  // What ends at midnight does not reach into the next day.
  const endsAtMidnight = until.time === 0 && dayNumber(until.day) > first
  return {
    first,
    last: dayNumber(until.day) - (endsAtMidnight ? 1 : 0),
    startTime: from.time,
    endTime: endsAtMidnight ? 1440 : until.time,
  }
}

/** Its times depend on the device's zone, so they are not kept. */
export function entryOfEvent(event: CalendarEvent, project?: Project): OwnEntry | null {
  const times = event.deleted ? null : timesOf(event)
  return (
    times && {
      source: 'event',
      type: 'event',
      id: `event/${event.id}`,
      recordId: event.id,
      projectId: event.projectId ?? '',
      name: event.title,
      color: project ? calendarColorOf(project) : 'var(--v2-border-strong)',
      location: event.location,
      ...times,
    }
  )
}

export function entryOfGear(event: OwnedGearTimelineEvent, item: GearName | undefined): GearEntry | null {
  const type = event.event_type
  const first = dayNumber(event.start_date?.slice(0, 10))
  if (!isGearEventType(type) || Number.isNaN(first)) return null
  return {
    source: 'gear',
    type,
    id: `gear/${event.id}`,
    recordId: event.id,
    projectId: event.project_id ?? '',
    name: gearName(item),
    color: typeColors[type],
    first,
    last: Math.max(first, dayNumber(event.end_date?.slice(0, 10)) || first),
  }
}

/** Own gear at somebody else's; for an own project its schedule says so already. */
export function entryOfSubRental(rental: RentalTransaction): GearEntry | null {
  const first = dayNumber((rental.start_date || rental.startDate)?.slice(0, 10))
  if (rental.deleted || rental.status === 'cancelled' || rental.linked_project_id || Number.isNaN(first))
    return null
  const type = 'subrental'
  return {
    source: 'gear',
    type,
    id: `subrental/${rental.id}`,
    recordId: rental.id,
    projectId: '',
    name: rental.name || rental.renter_name || typeLabel(type),
    color: typeColors[type],
    first,
    last: Math.max(first, dayNumber((rental.end_date || rental.endDate)?.slice(0, 10)) || first),
  }
}

export const isOnDay = ({ first, last, days }: CalendarEntry, day: number): boolean =>
  day >= first && day <= last && (!days || days.includes(day))

/** In the order of the clock; what takes the whole day comes first, shooting before all else. */
export function compareEntries(a: CalendarEntry, b: CalendarEntry): number {
  const rank = ({ type, source }: CalendarEntry) =>
    type === 'shooting' ? 0 : source === 'schedule' ? 1 : source === 'gear' ? 2 : 3
  const time = (entry: CalendarEntry) => (entry.source === 'event' ? (entry.startTime ?? -1) : -1)
  return (
    a.first - b.first ||
    rank(a) - rank(b) ||
    time(a) - time(b) ||
    b.last - a.last ||
    a.name.localeCompare(b.name) ||
    a.id.localeCompare(b.id)
  )
}

/** The same entry some days later. */
export const movedBy = <Entry extends CalendarEntry>(entry: Entry, days: number): Entry => ({
  ...entry,
  first: entry.first + days,
  last: entry.last + days,
  days: entry.days?.map((day) => day + days),
  ...('numbers' in entry && { numbers: undefined }),
})
