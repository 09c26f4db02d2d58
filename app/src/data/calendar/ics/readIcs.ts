import { dayMs, instantAt, readTime, timeText, toDay, wallTimeOf } from '@common/wallTime'
import ICAL from 'ical.js'
import type { CalendarEvent } from '@/data/records/calendarEvents'
import { findZone } from './findZone'
import { plainNotes } from './plainNotes'
import { linesOf, readComponent } from './readComponent'
import { zoneCalled } from './zoneCalled'

export type ImportedEvent = Omit<CalendarEvent, 'id'> & { externalId: string }

/** More would only be somebody else's archive, and make every later start slow. */
export const mostEvents = 10_000

export class TooManyEventsError extends Error {}

/** Whoever writes a longer event has slipped: it counts as its first day. */
const longestMs = 3660 * dayMs

/** A day, or a moment in UTC. The file's own zone counts; one that it only names comes from the browser. */
function textOf(time: ICAL.Time, zoneName: string | undefined): string {
  const day = toDay(Date.UTC(time.year, time.month - 1, time.day) / dayMs)
  if (time.isDate) return day
  const { zone } = time
  const isKnown = zone === ICAL.Timezone.utcTimezone || Boolean(zone?.component)
  if (isKnown) return time.toJSDate().toISOString()
  const known = zoneName && zoneCalled(zoneName)
  return (instantAt(day, time.hour * 60 + time.minute, known) ?? time.toJSDate()).toISOString()
}

const zoneOf = (component: ICAL.Component, name: string): string | undefined => {
  const zone = component.getFirstProperty(name)?.getParameter('tzid')
  return typeof zone === 'string' ? zone : undefined
}

const dayBefore = (day: string): string => toDay(Date.parse(day) / dayMs - 1)

function readEvent(component: ICAL.Component, moved: readonly ICAL.Component[]): ImportedEvent | null {
  const duration = component.getFirstPropertyValue('duration')
  // The library would count its days one by one.
  if (duration instanceof ICAL.Duration && !(Math.abs(duration.toSeconds() * 1000) <= longestMs))
    component.removeAllProperties('duration')
  const event = new ICAL.Event(component)
  if (!event.startDate) return null
  const zone = zoneOf(component, 'dtstart')
  const start = textOf(event.startDate, zone)
  const end = textOf(event.endDate, zoneOf(component, 'dtend') ?? zone)
  // An end that is a day is the first one that is free again.
  const last = event.startDate.isDate && end > start ? dayBefore(end) : end
  const isSound =
    last >= start && last.length === start.length && Date.parse(last) - Date.parse(start) <= longestMs
  const uid = event.uid || `${start}/${event.summary ?? ''}`
  const isException = Boolean(event.recurrenceId)
  const isRecurring = event.isRecurring() && !isException
  return {
    externalId: isException ? `${uid}/${event.recurrenceId}` : uid,
    title: event.summary ?? '',
    start,
    end: isSound ? last : start,
    location: event.location ?? '',
    notes: plainNotes(event.description ?? ''),
    isRecurring,
    recurrenceRule: isRecurring ? seriesOf(component, moved) : '',
  }
}

/** Dates of a series, each with the zone whose clocks it goes by: "2026-03-16T09:00:00 Europe/Berlin". */
const datesOf = (property: ICAL.Property): string[] =>
  property.getValues().flatMap((time) => {
    if (!(time instanceof ICAL.Time)) return []
    const zone = property.getParameter('tzid')
    return typeof zone === 'string' ? `${time} ${findZone(time.zone, zone)}` : String(time)
  })

/** The lines of a series. What was moved out of it stands in the calendar by itself. */
function seriesOf(component: ICAL.Component, moved: readonly ICAL.Component[]): string {
  const written = zoneOf(component, 'dtstart')
  const start = component.getFirstPropertyValue('dtstart')
  const zone = written && start instanceof ICAL.Time ? findZone(start.zone, written) : written
  const exceptions = component.getAllProperties('exdate')
  const byOtherClocks = exceptions.filter((property) => property.getParameter('tzid') !== written)
  const lines = ['dtstart', 'rrule', 'rdate', 'exdate'].flatMap((name) =>
    component.getAllProperties(name).flatMap((property) => {
      if (byOtherClocks.includes(property)) return []
      if (zone && property.getParameter('tzid') === written) property.setParameter('tzid', zone)
      return property.toICALString()
    }),
  )
  const movedFrom = moved.flatMap((other) => other.getAllProperties('recurrence-id'))
  return withoutDates(lines.join('\n'), [...byOtherClocks, ...movedFrom].flatMap(datesOf))
}

/** Among times of one zone, or in Greenwich time, one by other clocks would not be found. */
function byClocksOf(series: string | undefined, date: string, zone: string): string {
  const isUtc = date.endsWith('Z')
  if (date.length === 10 || (!isUtc && (!zone || zone === series))) return date
  const [day = '', time] = date.split('T')
  const instant = isUtc ? new Date(date) : instantAt(day, readTime(time) ?? 0, zone)
  if (!instant || !series) return instant?.toISOString() ?? date
  const there = wallTimeOf(instant, series)
  return `${there.day}T${timeText(there.time)}:00`
}

/** A series without some of its dates, each as in `datesOf`. */
export function withoutDates(recurrenceRule: string, dates: readonly string[]): string {
  const lines = linesOf(recurrenceRule)
  const component = readComponent(lines)
  const series = zoneOf(component, 'dtstart')
  // Whole days, and times that are the same everywhere, go by no clocks.
  const hasClocks = series || String(component.getFirstPropertyValue('dtstart')).endsWith('Z')
  const exceptions = dates.map((text) => {
    const [date = '', ...zone] = text.split(' ')
    const property = new ICAL.Property('exdate')
    if (date.length === 10) property.resetType('date')
    else if (series) property.setParameter('tzid', series)
    const value = hasClocks ? byClocksOf(series, date, zone.join(' ')) : date
    property.setValue(ICAL.Time.fromString(value, property))
    return property.toICALString()
  })
  return [...new Set([...lines, ...exceptions])].join('\n')
}

/** The lines between the first and the last one of each part with this name. */
function partsNamed(name: string, lines: readonly string[]): string[][] {
  const parts: string[][] = []
  let part: string[] | undefined
  for (const line of lines) {
    const text = line.trim().toUpperCase()
    if (text === `BEGIN:${name}`) part = []
    else if (text === `END:${name}`) {
      if (part) parts.push(part)
      part = undefined
    } else part?.push(line)
  }
  return parts
}

/** The clocks that a file brings along. */
function readZones(lines: readonly string[], calendar: ICAL.Component): void {
  for (const zone of partsNamed('VTIMEZONE', lines)) {
    try {
      const text = ['BEGIN:VTIMEZONE', ...zone, 'END:VTIMEZONE'].join('\r\n')
      calendar.addSubcomponent(new ICAL.Component(ICAL.parse(text) as never))
    } catch {
      // The browser knows most zones by their names.
    }
  }
}

/** An event counts how often it was changed. */
const sequenceOf = (component: ICAL.Component) => Number(component.getFirstPropertyValue('sequence')) || 0

/**
 * The events of a calendar file; throws when it is none. Cancelled ones are left out, and of each event the lines that
 * nobody can read. `onLost` hears of an event of which nothing is left, `onCancelled` by which `externalId` one was known,
 * and `onLeft` what a moved or cancelled one takes out of its series by `withoutDates`.
 */
export function readIcs(
  text: string,
  onLost?: () => void,
  onCancelled?: (externalId: string) => void,
  onLeft?: (externalId: string, dates: readonly string[]) => void,
): ImportedEvent[] {
  if (!/^BEGIN:V(CALENDAR|EVENT)\s*$/im.test(text)) throw new Error('There is no calendar in this text')
  const lines = linesOf(text)
  const events = partsNamed('VEVENT', lines)
  if (events.length > mostEvents) throw new TooManyEventsError(String(events.length))
  const calendar = new ICAL.Component('vcalendar')
  readZones(lines, calendar)
  const components = events.map((event) => readComponent(event, calendar))
  // Taken in the order of the file: another one would make a series that is known look like a changed one.
  const moved = components.filter((component) => component.hasProperty('recurrence-id'))
  // Some files hold older versions of an event too: the newest one stands.
  const found = new Map<string, { event: ImportedEvent; sequence: number }>()
  for (const component of components.toSorted((one, other) => sequenceOf(one) - sequenceOf(other))) {
    const uid = component.getFirstPropertyValue('uid')
    const ofSeries = ['rrule', 'rdate'].some((name) => component.hasProperty(name))
      ? moved.filter((other) => other.getFirstPropertyValue('uid') === uid)
      : []
    const isCancelled = String(component.getFirstPropertyValue('status')).toUpperCase() === 'CANCELLED'
    const event = readEvent(component, ofSeries)
    if (!event) {
      if (!isCancelled) onLost?.()
      continue
    }
    for (const left of component.getAllProperties('recurrence-id')) onLeft?.(event.externalId, datesOf(left))
    const { externalId } = event
    const sequence = sequenceOf(component)
    if (!isCancelled) found.set(externalId, { event, sequence })
    else {
      onCancelled?.(externalId)
      // What was cancelled and invited anew can have the same number.
      if (sequence > (found.get(externalId)?.sequence ?? sequence)) found.delete(externalId)
    }
  }
  return Array.from(found.values(), ({ event }) => event)
}
