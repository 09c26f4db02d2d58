import { dayNumber, toDay } from '../wallTime'
import { timeZoneLines } from './timeZoneLines'

export interface IcsOptions {
  productName?: string
  calendarName?: string
  description?: string
  /** Given for a subscription: other calendars look for changes every hour, and show times in this zone. */
  feed?: { timeZone?: string }
}

export interface IcsEvent {
  uid: string
  /** First and last day ("YYYY-MM-DD"), both included, or two moments (ISO 8601). */
  start: string
  end: string
  title: string
  description?: string
  location?: string
  /** The lines of a series (DTSTART, RRULE …), written in place of `start`. */
  series?: string
}

/** Marks what separates parts of a calendar file or an address card, so that no text ends its line. */
export const escapeText = (text: string): string =>
  text.replace(/[\\;,]/g, (sign) => `\\${sign}`).replace(/\r\n|\r|\n/g, '\\n')

/** An identifier is not escaped, so it must not end its line. */
const oneLine = (text: string): string => text.replace(/[\r\n]+/g, ' ')

const compactDay = (day: string): string => day.replaceAll('-', '')

/** "20260218T193000Z" */
const compactMoment = (moment: Date): string => moment.toISOString().replace(/[-:]|\.\d+/g, '')

const isDay = (text: string): boolean => !Number.isNaN(dayNumber(text))

function timeLines({ start, end }: Pick<IcsEvent, 'start' | 'end'>): string[] {
  if (isDay(start) && isDay(end)) {
    return [
      `DTSTART;VALUE=DATE:${compactDay(start)}`,
      `DTEND;VALUE=DATE:${compactDay(toDay(dayNumber(end) + 1))}`, // the first day that is free again
    ]
  }
  const from = isDay(start) ? new Date(`${start}T00:00`) : new Date(start)
  // A day as the end of a time includes that day.
  const until = isDay(end) ? new Date(`${toDay(dayNumber(end) + 1)}T00:00`) : new Date(end)
  return [`DTSTART:${compactMoment(from)}`, `DTEND:${compactMoment(until)}`]
}

function seriesLines({ start, end, series = '' }: IcsEvent): string[] {
  const [from = '', until = ''] = timeLines({ start, end })
  const lines = series.split(/\r?\n/).filter(Boolean)
  if (!lines.length) return [from, until]
  const minutes = Math.max(0, Math.round((new Date(end).getTime() - new Date(start).getTime()) / 60_000))
  const length = isDay(start) ? `P${dayNumber(end) - dayNumber(start) + 1}D` : `PT${minutes}M`
  return [...(lines.some((line) => line.startsWith('DTSTART')) ? [] : [from]), ...lines, `DURATION:${length}`]
}

/** The zones by whose clocks series repeat, each with its clocks since the first of them. */
function zoneLines(events: readonly IcsEvent[]): string[] {
  const firstDays = new Map<string, string>()
  for (const { series = '', start } of events) {
    for (const [, name = ''] of series.matchAll(/;TZID="?([^":;]+)/g)) {
      const first = firstDays.get(name)
      if (!first || start < first) firstDays.set(name, start)
    }
  }
  return [...firstDays].flatMap(([name, day]) => {
    const lines = timeZoneLines(name, day)
    return lines.length ? [...lines, ''] : []
  })
}

/** A calendar as text, readable and with an empty line after each part. What leaves as a file goes through `toIcsFile`. */
export function writeIcs(events: readonly IcsEvent[], options: IcsOptions = {}): string {
  const {
    productName = 'Kelvora',
    calendarName = 'Gear Calendar',
    description = 'Gear rental bookings and availability',
    feed,
  } = options
  const lines = [
    'BEGIN:VCALENDAR',
    'VERSION:2.0',
    `PRODID:-//${escapeText(productName)}//Kelvora//EN`,
    'CALSCALE:GREGORIAN',
    'METHOD:PUBLISH',
    `X-WR-CALNAME:${escapeText(calendarName)}`,
    ...(description ? [`X-WR-CALDESC:${escapeText(description)}`] : []),
    ...(feed ? ['REFRESH-INTERVAL;VALUE=DURATION:PT1H', 'X-PUBLISHED-TTL:PT1H'] : []),
    ...(feed?.timeZone ? [`X-WR-TIMEZONE:${escapeText(feed.timeZone)}`] : []),
    '',
    ...zoneLines(events),
  ]
  for (const event of events) {
    const now = compactMoment(new Date())
    lines.push(
      'BEGIN:VEVENT',
      `UID:${oneLine(event.uid)}`,
      ...seriesLines(event),
      `DTSTAMP:${now}`,
      `CREATED:${now}`,
      `SUMMARY:${escapeText(event.title)}`,
      ...(event.description ? [`DESCRIPTION:${escapeText(event.description)}`] : []),
      ...(event.location ? [`LOCATION:${escapeText(event.location)}`] : []),
      'STATUS:CONFIRMED',
      'TRANSP:OPAQUE',
      'END:VEVENT',
      '',
    )
  }
  return [...lines, 'END:VCALENDAR'].join('\r\n')
}

const longestLine = 75

/** How many bytes a character takes in UTF-8. */
function bytesOf(character: string): number {
  const code = character.codePointAt(0) ?? 0
  if (code < 0x80) return 1
  if (code < 0x800) return 2
  if (code < 0x10000) return 3
  return 4
}

/** Breaks a line after at most 75 bytes, and never within a character. */
function fold(line: string): string {
  const parts: string[] = []
  let part = ''
  let length = 0
  for (const character of line) {
    const size = bytesOf(character)
    if (length + size > longestLine) {
      parts.push(part)
      part = ''
      length = 1 // the blank that marks a continued line
    }
    part += character
    length += size
  }
  return [...parts, part].join('\r\n ')
}

/** Makes the file that strict readers want: no empty or long lines, and a line end after the last. */
export const toIcsFile = (text: string): string =>
  `${text.split('\r\n').filter(Boolean).map(fold).join('\r\n')}\r\n`
