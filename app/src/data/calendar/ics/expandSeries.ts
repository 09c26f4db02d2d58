import { dayNumber, instantAt, toDay } from '@common/wallTime'
import ICAL from 'ical.js'
import type { CalendarEvent } from '@/data/records/calendarEvents'

/** A series that repeats every second would never end. */
const mostSteps = 20_000

/** The occurrences of a series that touch these days (their numbers since 1970), each with its own start and end. */
export function expandSeries(event: CalendarEvent, first: number, last: number): CalendarEvent[] {
  const component = new ICAL.Component(
    ICAL.parse(
      `BEGIN:VEVENT\r\n${(event.recurrenceRule ?? '').replaceAll('\n', '\r\n')}\r\nEND:VEVENT`,
    ) as never,
  )
  const property = component.getFirstProperty('dtstart')
  const dtstart = component.getFirstPropertyValue('dtstart')
  if (!(dtstart instanceof ICAL.Time)) return [event]
  const zone = property?.getParameter('tzid')
  const isDay = dtstart.isDate
  const length = isDay
    ? dayNumber(event.end) - dayNumber(event.start)
    : new Date(event.end).getTime() - new Date(event.start).getTime()
  const series = new ICAL.RecurExpansion({ component, dtstart })
  const found: CalendarEvent[] = []
  for (let step = 0; step < mostSteps; step++) {
    const time = series.next()
    if (!time) break
    const day = Date.UTC(time.year, time.month - 1, time.day) / 86_400_000
    if (day > last + 1) break
    if (day + (isDay ? length : length / 86_400_000) < first - 1) continue
    if (isDay) found.push({ ...event, start: toDay(day), end: toDay(day + length) })
    else {
      // By the clock of its zone: what begins at nine does so in summer too.
      const minutes = time.hour * 60 + time.minute
      const isUtc = dtstart.zone === ICAL.Timezone.utcTimezone
      const start = instantAt(
        toDay(day),
        minutes,
        isUtc ? 'UTC' : typeof zone === 'string' ? zone : undefined,
      )
      if (start)
        found.push({
          ...event,
          start: start.toISOString(),
          end: new Date(start.getTime() + length).toISOString(),
        })
    }
  }
  return found
}
