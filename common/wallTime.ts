/**
 * Days and times as clocks and calendars of a place show them. A day is the text "2026-03-29", a time of day the
 * minutes since midnight; past 24 hours it belongs to the next day. Counting with them knows no time zone and no
 * clock change. Only what rings or goes into a calendar needs the moment behind them (`instantAt`), and a plan of that
 * night what the clocks show by then (`timeAfter.ts`).
 */

/** The length of a day in milliseconds. */
export const dayMs = 86_400_000
const minuteLength = 60_000
const minutesOfDay = 1440

/** Writes 7 as "07". */
export const twoDigits = (number: number): string => String(number).padStart(2, '0')

/** Counts a day from 1970 on; NaN for a text that is no day, or a day that does not exist. */
export function dayNumber(text: unknown): number {
  const match = typeof text === 'string' ? /^(\d{4})-(\d{2})-(\d{2})$/.exec(text.trim()) : null
  if (!match) return Number.NaN
  const year = Number(match[1])
  const month = Number(match[2]) - 1
  const day = Number(match[3])
  const date = new Date(Date.UTC(year, month, day))
  // Compared as numbers: pages ask this for thousands of records, and writing a date takes ten times as long.
  const isThere = date.getUTCDate() === day && date.getUTCMonth() === month && date.getUTCFullYear() === year
  return isThere ? date.getTime() / dayMs : Number.NaN
}

export const toDay = (day: number) => new Date(day * dayMs).toISOString().slice(0, 10)

/** Whether a text is written as a day. That day may not exist, as 31 June: only `dayNumber` tells. */
export const isDay = (text: unknown): text is string =>
  typeof text === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(text)

/** Months since year 0, from a day or month as text: two of them tell how many months lie between. */
export const monthNumber = (day: string): number => Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7)) - 1

/** "2026-03" from what `monthNumber` answers. */
export const toMonth = (month: number): string => `${Math.floor(month / 12)}-${twoDigits((month % 12) + 1)}`

/** The weekday of a day number, from 0 for Sunday to 6. */
export const weekdayOf = (day: number) => (((day + 4) % 7) + 7) % 7 // 1 January 1970 was a Thursday.

interface TimeReading {
  /** Takes "7" for seven o'clock. */
  bareHour?: boolean
  /** Takes "27:30" for half past three in the night that follows. */
  nextDay?: boolean
}

// American call sheets write "7:30P", too. In German "12:30 am Tor" is at noon.
const afternoon = /^(?:\s*p\.?m|p)\b/i
const morning = /^\s*a\.?m\.?\s*$|^a\b/i

/** The hour of 24 that somebody means who wrote one of 12. */
function hourOf(shown: number, behind: string): number {
  if (shown === 12 && morning.test(behind)) return 0
  return shown < 12 && afternoon.test(behind) ? shown + 12 : shown
}

/** The first time in a text, such as "Call 6:45", "7.30" or "7:30 PM"; null where there is none, as in "TBA". */
export function readTime(text: unknown, { bareHour, nextDay }: TimeReading = {}): number | null {
  if (typeof text !== 'string') return null
  const match = /(\d{1,2})[:.](\d{2})/.exec(text) ?? (bareHour ? /^\s*(\d{1,2})\s*$/.exec(text) : null)
  if (!match) return null
  const hours = hourOf(Number(match[1]), text.slice(match.index + match[0].length))
  const minutes = Number(match[2] ?? 0)
  return hours < (nextDay ? 48 : 24) && minutes < 60 ? hours * 60 + minutes : null
}

/** Writes a time as "06:45". Half past midnight is "24:30", or with `clock` "00:30", as clocks show it. */
export function timeText(time: number, { clock = false } = {}): string {
  const minutes = Math.round(time)
  const shown = clock ? ((minutes % minutesOfDay) + minutesOfDay) % minutesOfDay : minutes
  return [Math.floor(shown / 60), shown % 60].map(twoDigits).join(':')
}

/** Minutes from one time to another; an end before the start is on the next day. */
export const minutesBetween = (start: number, end: number) =>
  end < start ? end + minutesOfDay - start : end - start

/**
 * The moment at which the clocks of a zone ("Europe/Berlin") show a time; without one, or with one that the browser
 * does not know, those of this device. A time that the clocks skip in spring is an hour later; of a doubled hour in
 * autumn the first counts. Null for a day that does not exist.
 */
export function instantAt(day: string, time: number, timeZone?: string | null): Date | null {
  const shown = dayNumber(day) * dayMs + time * minuteLength
  if (Number.isNaN(shown)) return null
  // The zone's distance from Greenwich on either side of a clock change nearby.
  const before = offsetAt(shown - dayMs, timeZone)
  const after = offsetAt(shown + dayMs, timeZone)
  const fitting = [shown - before, shown - after].filter((at) => at + offsetAt(at, timeZone) === shown)
  return new Date(fitting.length > 0 ? Math.min(...fitting) : shown - before)
}

/** The day and the time that clocks of a zone show at a moment; without a zone, those of this device. */
export function wallTimeOf(instant: Date, timeZone?: string | null): { day: string; time: number } {
  const shown = instant.getTime() + offsetAt(instant.getTime(), timeZone)
  const day = Math.floor(shown / dayMs)
  return { day: toDay(day), time: Math.floor((shown - day * dayMs) / minuteLength) }
}

const clocks = new Map<string, Intl.DateTimeFormat | null>()

/** Making a format takes longer than using it a hundred times. */
function clockOf(timeZone: string): Intl.DateTimeFormat | null {
  let clock = clocks.get(timeZone)
  if (clock === undefined) {
    try {
      clock = new Intl.DateTimeFormat('en-US', {
        timeZone,
        hourCycle: 'h23',
        year: 'numeric',
        month: 'numeric',
        day: 'numeric',
        hour: 'numeric',
        minute: 'numeric',
        second: 'numeric',
      })
    } catch {
      clock = null // This browser doesn't know the zone.
    }
    clocks.set(timeZone, clock)
  }
  return clock
}

/** Milliseconds that the clocks of a zone are ahead of Greenwich. */
function offsetAt(instant: number, timeZone: string | null | undefined): number {
  const clock = timeZone ? clockOf(timeZone) : null
  // The device's own zone may change while the page is open, which a kept format would not notice.
  if (!clock) return -new Date(instant).getTimezoneOffset() * minuteLength
  const [month = 1, day, year = 0, hour, minute, second] = (clock.format(instant).match(/\d+/g) ?? []).map(
    Number,
  )
  return Date.UTC(year, month - 1, day, hour, minute, second) - Math.floor(instant / 1000) * 1000
}
