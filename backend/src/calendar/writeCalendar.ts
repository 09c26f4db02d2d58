import { dayNumber, toDay } from './days'

export interface CalendarLine {
  uid: string
  /** Both days ("YYYY-MM-DD", the last one included), or moments (ISO 8601). */
  start: string
  end: string
  title: string
  description?: string | undefined
  location?: string | undefined
  /** The lines of a series, which then stand in place of its start. */
  series?: string | undefined
}

const longestLine = 75

const escapeText = (text: string) =>
  text.replace(/[\\;,]/g, (sign) => `\\${sign}`).replace(/\r\n|\r|\n/g, '\\n')

const isDay = (text: string) => !Number.isNaN(dayNumber(text))
const compact = (text: string) => text.replace(/[-:]|\.\d+/g, '')
const moment = (text: string) => compact(new Date(text).toISOString())

function timeLines({ start, end, series = '' }: CalendarLine): string[] {
  const isWhole = isDay(start)
  const from = isWhole ? `DTSTART;VALUE=DATE:${compact(start)}` : `DTSTART:${moment(start)}`
  const lines = series.split(/\r?\n/).filter(Boolean)
  if (lines.length) {
    const minutes = Math.max(0, Math.round((Date.parse(end) - Date.parse(start)) / 60_000))
    const length = isWhole ? `P${dayNumber(end) - dayNumber(start) + 1}D` : `PT${minutes}M`
    return [
      ...(lines.some((line) => line.startsWith('DTSTART')) ? [] : [from]),
      ...lines,
      `DURATION:${length}`,
    ]
  }
  // A day as the end is the first one that is free again.
  return [from, isWhole ? `DTEND;VALUE=DATE:${compact(toDay(dayNumber(end) + 1))}` : `DTEND:${moment(end)}`]
}

/** Breaks a line after at most 75 bytes, and never within a character. */
function fold(line: string): string {
  const parts: string[] = []
  let part = ''
  let length = 0
  for (const character of line) {
    const size = Buffer.byteLength(character)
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

/** The events as other applications read them. */
export function writeCalendar(name: string, events: readonly CalendarLine[], timeZone?: string): string {
  const now = compact(new Date().toISOString())
  const lines = [
    'BEGIN:VCALENDAR',
    'VERSION:2.0',
    'PRODID:-//Kelvora//Kelvora//EN',
    'CALSCALE:GREGORIAN',
    'METHOD:PUBLISH',
    `X-WR-CALNAME:${escapeText(name)}`,
    ...(timeZone ? [`X-WR-TIMEZONE:${escapeText(timeZone)}`] : []),
    'REFRESH-INTERVAL;VALUE=DURATION:PT1H',
    'X-PUBLISHED-TTL:PT1H',
    ...events.flatMap((event) => [
      'BEGIN:VEVENT',
      `UID:${event.uid.replace(/[\r\n]+/g, ' ')}`,
      ...timeLines(event),
      `DTSTAMP:${now}`,
      `SUMMARY:${escapeText(event.title)}`,
      ...(event.description ? [`DESCRIPTION:${escapeText(event.description)}`] : []),
      ...(event.location ? [`LOCATION:${escapeText(event.location)}`] : []),
      'END:VEVENT',
    ]),
    'END:VCALENDAR',
  ]
  return `${lines.map(fold).join('\r\n')}\r\n`
}
