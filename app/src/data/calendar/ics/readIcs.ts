import { instantAt, toDay } from '@common/wallTime'
import ICAL from 'ical.js'
import type { CalendarEvent } from '@/data/records/calendarEvents'

export type ImportedEvent = Omit<CalendarEvent, 'id'> & { externalId: string }

/** More would only be somebody else's archive, and make every later start slow. */
export const mostEvents = 10_000

export class TooManyEventsError extends Error {}

/** A day, or a moment in UTC. The file's own zone counts; one that it only names comes from the browser. */
function textOf(time: ICAL.Time, zoneName: string | undefined): string {
  const day = toDay(Date.UTC(time.year, time.month - 1, time.day) / 86_400_000)
  if (time.isDate) return day
  const { zone } = time
  const isKnown = zone === ICAL.Timezone.utcTimezone || Boolean(zone?.component)
  if (isKnown) return time.toJSDate().toISOString()
  return (instantAt(day, time.hour * 60 + time.minute, zoneName) ?? time.toJSDate()).toISOString()
}

const zoneOf = (component: ICAL.Component, name: string): string | undefined => {
  const zone = component.getFirstProperty(name)?.getParameter('tzid')
  return typeof zone === 'string' ? zone : undefined
}

const dayBefore = (day: string): string => toDay(Date.parse(day) / 86_400_000 - 1)

function readEvent(component: ICAL.Component, moved: readonly ICAL.Event[]): ImportedEvent | null {
  const event = new ICAL.Event(component)
  if (!event.uid || !event.startDate) return null
  const zone = zoneOf(component, 'dtstart')
  const start = textOf(event.startDate, zone)
  const end = textOf(event.endDate, zoneOf(component, 'dtend') ?? zone)
  // An end that is a day is the first one that is free again.
  const last = event.startDate.isDate && end > start ? dayBefore(end) : end
  const isBackwards = last < start
  const isException = Boolean(event.recurrenceId)
  const isRecurring = event.isRecurring() && !isException
  return {
    externalId: isException ? `${event.uid}/${event.recurrenceId}` : event.uid,
    title: event.summary ?? '',
    start,
    end: isBackwards ? start : last,
    location: event.location ?? '',
    notes: event.description ?? '',
    isRecurring,
    recurrenceRule: isRecurring ? seriesOf(component, moved) : '',
  }
}

/** The lines of a series. What was moved out of it stands in the calendar by itself. */
function seriesOf(component: ICAL.Component, moved: readonly ICAL.Event[]): string {
  const lines = ['dtstart', 'rrule', 'rdate', 'exdate'].flatMap((name) =>
    component.getAllProperties(name).map((property) => property.toICALString()),
  )
  const exceptions = moved.map(({ recurrenceId }) => {
    const property = new ICAL.Property('exdate')
    const zone = zoneOf(component, 'dtstart')
    if (recurrenceId.isDate) property.resetType('date')
    else if (zone) property.setParameter('tzid', zone)
    property.setValue(recurrenceId)
    return property.toICALString()
  })
  return [...lines, ...exceptions].join('\n')
}

/** The events of a calendar file; throws when it is none. Cancelled ones are left out. */
export function readIcs(text: string): ImportedEvent[] {
  const count = text.match(/^BEGIN:VEVENT/gim)?.length ?? 0
  if (count > mostEvents) throw new TooManyEventsError(String(count))
  const parsed = ICAL.parse(text)
  const calendars = (Array.isArray(parsed[0]) ? parsed : [parsed]) as unknown[][]
  return calendars.flatMap((calendar) => {
    const components = new ICAL.Component(calendar as never).getAllSubcomponents('vevent')
    const moved = components.filter((component) => component.hasProperty('recurrence-id'))
    return components.flatMap((component) => {
      if (String(component.getFirstPropertyValue('status')).toUpperCase() === 'CANCELLED') return []
      const uid = component.getFirstPropertyValue('uid')
      const ofSeries = component.hasProperty('rrule')
        ? moved
            .filter((other) => other.getFirstPropertyValue('uid') === uid)
            .map((other) => new ICAL.Event(other))
        : []
      return readEvent(component, ofSeries) ?? []
    })
  })
}
