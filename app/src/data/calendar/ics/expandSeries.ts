import { dayMs, dayNumber, instantAt, toDay, wallTimeOf } from '@common/wallTime'
import ICAL from 'ical.js'
import type { CalendarEvent } from '@/data/records/calendarEvents'
import { entryOfEvent, type OwnEntry } from '../entries'
import { linesOf, readComponent } from './readComponent'

/** A series that repeats every second would never end. */
const mostSteps = 20_000

/** Gives up on a rule that never comes true, such as every 30 February. */
class PatientIterator extends ICAL.RecurIterator {
  private tries = 0

  override check_contracting_rules(): boolean {
    if (++this.tries > mostSteps) throw new Error('This rule finds no day')
    return super.check_contracting_rules()
  }
}

function addDate(component: ICAL.Component, time: ICAL.Time): void {
  const date = new ICAL.Property('rdate')
  if (time.isDate) date.resetType('date')
  date.setValue(time)
  component.addProperty(date)
}

/** Dates that bring their own length stand among the others; answers how long they are, in milliseconds. */
function takePeriods(component: ICAL.Component): Map<string, number> {
  const lengths = new Map<string, number>()
  for (const property of component.getAllProperties('rdate')) {
    const periods = property.getValues().filter((value) => value instanceof ICAL.Period)
    if (!periods.length) continue
    component.removeProperty(property)
    for (const period of periods) {
      lengths.set(String(period.start), period.getDuration().toSeconds() * 1000)
      addDate(component, period.start)
    }
  }
  return lengths
}

/** The occurrences of a series that touch these days (their numbers since 1970), each with its own start and end. */
export function expandSeries(event: CalendarEvent, first: number, last: number): CalendarEvent[] {
  const found: CalendarEvent[] = []
  try {
    for (const occurrence of occurrencesOf(event, first, last)) found.push(occurrence)
  } catch {
    // What the library can't count on is still there on its first date.
    if (!found.length) return [event]
  }
  return found
}

/** A series as single entries of calendars, on these days only: some never end. */
export const entriesOfSeries = (event: CalendarEvent, first: number, last: number): OwnEntry[] =>
  expandSeries(event, first, last).flatMap((occurrence) => {
    const entry = entryOfEvent(occurrence)
    return entry ? [{ ...entry, id: `${entry.id}/${occurrence.start}`, isRepeated: true }] : []
  })

/** The length in milliseconds, by the clocks of a zone: those of the first day may change in the night. */
function lengthByClocks({ start, end }: CalendarEvent, zone: string | undefined): number {
  const from = wallTimeOf(new Date(start), zone)
  const until = wallTimeOf(new Date(end), zone)
  return (dayNumber(until.day) - dayNumber(from.day)) * dayMs + (until.time - from.time) * 60_000
}

/** Where a series ends, by the clocks of its events: files say it in Greenwich time, or name a day. */
function endByClocks({ until }: ICAL.Recur, dtstart: ICAL.Time, zone: string | undefined): ICAL.Time | null {
  if (!until || dtstart.isDate) return until
  if (until.isDate) {
    const { year, month, day } = until
    return new ICAL.Time({ year, month, day, hour: 23, minute: 59, second: 59, isDate: false }, dtstart.zone)
  }
  if (until.zone !== ICAL.Timezone.utcTimezone || dtstart.zone === until.zone) return until
  const { day, time } = wallTimeOf(until.toJSDate(), zone)
  const [year, month, date] = day.split('-').map(Number)
  const clock = { hour: Math.floor(time / 60), minute: time % 60, second: until.second }
  return new ICAL.Time({ year, month, day: date, ...clock, isDate: false }, dtstart.zone)
}

function* occurrencesOf(event: CalendarEvent, first: number, last: number): Generator<CalendarEvent> {
  const component = readComponent(linesOf(event.recurrenceRule ?? ''))
  const property = component.getFirstProperty('dtstart')
  const dtstart = component.getFirstPropertyValue('dtstart')
  if (!(dtstart instanceof ICAL.Time)) {
    yield event
    return
  }
  const written = property?.getParameter('tzid')
  const isUtc = dtstart.zone === ICAL.Timezone.utcTimezone
  const zone = isUtc ? 'UTC' : typeof written === 'string' ? written : undefined
  const isDay = dtstart.isDate
  const length = isDay ? dayNumber(event.end) - dayNumber(event.start) : lengthByClocks(event, zone)
  for (const rule of component.getAllProperties('rrule')) {
    const recur = rule.getFirstValue()
    if (!(recur instanceof ICAL.Recur)) continue
    recur.until = endByClocks(recur, dtstart, zone)
    recur.iterator = (start) => new PatientIterator({ rule: recur, dtstart: start })
  }
  const lengths = takePeriods(component)
  // Single dates come on top of the first one, which the library forgets.
  const isFirst = (value: unknown) => value instanceof ICAL.Time && value.compare(dtstart) === 0
  const dates = component.getAllProperties('rdate')
  if (!component.hasProperty('rrule') && !dates.some((date) => date.getValues().some(isFirst)))
    addDate(component, dtstart)
  const series = new ICAL.RecurExpansion({ component, dtstart })
  let latest = ''
  for (let step = 0; step < mostSteps; step++) {
    const time = series.next()
    if (!time) break
    // Two rules can name the same moment.
    if (String(time) === latest) continue
    latest = String(time)
    const day = Date.UTC(time.year, time.month - 1, time.day) / dayMs
    if (day > last + 1) break
    const own = lengths.get(latest) ?? length
    if (day + (isDay ? own : own / dayMs) < first - 1) continue
    if (isDay) yield { ...event, start: toDay(day), end: toDay(day + own) }
    else {
      // Counted by the clock of the event's zone: what goes from nine to six does so in summer too.
      const minutes = time.hour * 60 + time.minute
      const start = instantAt(toDay(day), minutes, zone)
      const end = instantAt(toDay(day), minutes + own / 60_000, zone)
      if (start && end) yield { ...event, start: start.toISOString(), end: end.toISOString() }
    }
  }
}
