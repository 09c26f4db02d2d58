import { isLiveProject, type ProjectState } from '../isLiveProject'
import { dayNumber, wallTimeOf } from '../wallTime'
import { isGearEventType, type ScheduleType } from './eventTypes'
import type { ProjectWithPickups } from './pickups'
import { type HolidaysOf, type ScheduledProject, shownPeriods } from './schedule'

interface EntryFacts {
  id: string
  /** Id of the project, own event or gear event that the entry shows. */
  recordId: string
  projectId: string
  name: string
  /** The first day, counted since 1970, as is `last`. */
  first: number
  last: number
  /** The days that count, where the project leaves out some between the first and the last. */
  days?: readonly number[]
}

export interface ScheduleEntry extends EntryFacts {
  source: 'schedule'
  type: ScheduleType
  /** Finds the period again in its list, as `ShownPeriod` has it. */
  key: string
}

export interface OwnEntry extends EntryFacts {
  source: 'event'
  type: 'event'
  /** Minutes since midnight of the first and last day, as clocks here show them; missing for whole days. */
  startTime?: number
  endTime?: number
  location?: string
  /** The event is one of a series, whose days come from another calendar. */
  isRepeated?: boolean
}

export interface GearEntry extends EntryFacts {
  source: 'gear'
  type: string
  /** As in `OwnEntry`: pickups and returns are appointments. */
  startTime?: number
  endTime?: number
  location?: string
  notes?: string
}

/** What calendars show: a period of a schedule, an own event, or what happens to gear. */
export type CalendarEntry = ScheduleEntry | OwnEntry | GearEntry

/** Answers the word for a kind of event, and with "gear" the one for gear without a name. */
export type Words = (type: string) => string

export interface CalendarProject extends ScheduledProject, ProjectState, ProjectWithPickups {}

/** Something in the calendar that belongs to no schedule: entered by hand, or taken over from another calendar. */
export interface OwnEvent {
  id: string
  title: string
  /**
   * First and last day ("2026-03-29"), both included. With a time of day both are moments instead, in UTC
   * ("2026-03-29T18:30:00.000Z").
   */
  start: string
  end: string
  projectId?: string | null
  notes?: string
  location?: string
  /** The UID that the event has in the calendar from which it was taken. */
  externalId?: string
  /** The lines DTSTART, RRULE, RDATE and EXDATE of a series, as iCalendar writes them. */
  recurrenceRule?: string
  deleted?: boolean
}

export interface GearName {
  id: string
  label?: string
  name?: string
  brand?: string
  model?: string
}

/** What happened, or will happen, to a piece of owned gear. */
export interface GearEvent {
  id: string
  owned_gear_id?: string | null
  project_id?: string | null
  /** Id of the sub-rental that the event belongs to. */
  transaction_id?: string | null
  /** The paid invoice of which it notes what the gear has earned. Calendars have its project already. */
  invoice_id?: string | null
  event_type: string
  /** First and last day ("YYYY-MM-DD"), or moments. */
  start_date?: string
  end_date?: string | null
}

export interface SubRental {
  id: string
  status?: string
  name?: string
  renter_name?: string
  start_date?: string
  end_date?: string
  /** Older versions wrote the first and last day into these two. */
  startDate?: string
  endDate?: string
  linked_project_id?: string | null
  owned_gear_id?: string
  items?: { gear_id?: string | null; name?: string; quantity?: number }[]
  deleted?: boolean
}

export function entriesOfSchedule(project: CalendarProject, holidaysOf?: HolidaysOf): ScheduleEntry[] {
  const { id, name } = project
  if (!isLiveProject(project)) return []
  return shownPeriods(project, holidaysOf)
    .filter(({ days }) => days.length > 0)
    .map(({ type, key, first, last, days }) => ({
      source: 'schedule',
      id: `${id}/${type}/${key}`,
      recordId: id,
      projectId: id,
      name,
      type,
      key,
      first,
      last,
      ...(days.length <= last - first && { days }),
    }))
}

/** When an own event is, as clocks here show it; null for one without a time. */
export function timesOf({ start, end }: Pick<OwnEvent, 'start' | 'end'>) {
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

export function entryOfOwnEvent(event: OwnEvent): OwnEntry | null {
  const times = event.deleted ? null : timesOf(event)
  return (
    times && {
      source: 'event',
      type: 'event',
      id: `event/${event.id}`,
      recordId: event.id,
      projectId: event.projectId ?? '',
      name: event.title,
      location: event.location,
      ...times,
    }
  )
}

export const nameOfGear = (item: GearName | undefined, words: Words): string =>
  item?.label || item?.name || [item?.brand, item?.model].filter(Boolean).join(' ').trim() || words('gear')

const lastDay = (first: number, end: string | null | undefined) =>
  Math.max(first, dayNumber(end?.slice(0, 10)) || first)

export function entryOfGearEvent(
  event: GearEvent,
  item: GearName | undefined,
  words: Words,
): GearEntry | null {
  const { id, event_type: type } = event
  const first = dayNumber(event.start_date?.slice(0, 10))
  if (!isGearEventType(type) || Number.isNaN(first)) return null
  return {
    source: 'gear',
    type,
    id: `gear/${id}`,
    recordId: id,
    projectId: event.project_id ?? '',
    name: nameOfGear(item, words),
    first,
    last: lastDay(first, event.end_date),
  }
}

/** Up to three things that go out: by them people know a sub-rental that has neither name nor renter. */
export function contentsOf({ items = [] }: Pick<SubRental, 'items'>): string {
  const names = [...new Set(items.flatMap(({ name }) => name?.trim() || []))]
  return names.slice(0, 3).join(', ') + (names.length > 3 ? ', …' : '')
}

/** Shows own gear that somebody else has. What an own project uses stands in its schedule already. */
export function entryOfRental(rental: SubRental, words: Words): GearEntry | null {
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
    name: rental.name || rental.renter_name || contentsOf(rental) || words(type),
    first,
    last: lastDay(first, rental.end_date || rental.endDate),
  }
}
