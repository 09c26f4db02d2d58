import { twoDigits } from '@common/wallTime'
export type DateInput = Date | string | number | null | undefined

/** A calendar day without a time is that day everywhere, not midnight in Greenwich. */
function toDate(value: DateInput): Date | null {
  if (value === null || value === undefined || value === '') return null
  const day = typeof value === 'string' ? /^(\d{4})-(\d{2})-(\d{2})$/.exec(value.trim()) : null
  const date = day ? new Date(Number(day[1]), Number(day[2]) - 1, Number(day[3])) : new Date(value)
  return Number.isNaN(date.getTime()) ? null : date
}

/** "27.3.2026", in both languages; empty for no date. */
export function formatDate(value: DateInput): string {
  const date = toDate(value)
  return date ? `${date.getDate()}.${date.getMonth() + 1}.${date.getFullYear()}` : ''
}

/** "27.2.", where the year is plain; empty for no date. */
export function formatDayAndMonth(value: DateInput): string {
  const date = toDate(value)
  return date ? `${date.getDate()}.${date.getMonth() + 1}.` : ''
}

/** "27.2.", with its year where that is another one than `thisYear`; never where that is empty. */
export const formatNearDay = (day: string | null | undefined, thisYear: string): string =>
  day?.startsWith(thisYear) ? formatDayAndMonth(day) : formatDate(day)

/** "2.2. – 27.3.2026": the year stands at both ends only where they differ. */
export function formatDateSpan(first: DateInput, last: DateInput): string {
  const start = toDate(first)
  const end = toDate(last)
  if (!start || !end || toIsoDay(start) === toIsoDay(end)) return formatDate(start ?? end)
  const year = start.getFullYear() === end.getFullYear() ? '' : start.getFullYear()
  return `${start.getDate()}.${start.getMonth() + 1}.${year} – ${formatDate(end)}`
}

/** "14.12.2026, 09:00" on this device's clocks, in both languages; empty for no moment. */
export function formatDateTime(moment: DateInput): string {
  const date = toDate(moment)
  return date ? `${formatDate(date)}, ${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}` : ''
}

const wordFormats = new Map<string, Intl.DateTimeFormat>()

/** "Wed" or "Dec". Making a format takes a millisecond; in UTC it stays right on a device that travels. */
function wordOf(date: Date, part: 'weekday' | 'month', locale: string): string {
  const key = `${locale} ${part}`
  const format = wordFormats.get(key) ?? new Intl.DateTimeFormat(locale, { [part]: 'short', timeZone: 'UTC' })
  wordFormats.set(key, format)
  return format.format(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()))
}

/** "Mon 14.12.2026", as date fields write it; empty for no day. */
export function formatWeekday(day: DateInput, locale: string): string {
  const date = toDate(day)
  return date ? `${wordOf(date, 'weekday', locale)} ${formatDate(date)}` : ''
}

/** "Wed 9 – Thu 10 Dec", for reading in a line; empty without a first day. */
export function formatPeriodInWords(first: DateInput, last: DateInput, locale: string): string {
  const start = toDate(first)
  if (!start) return ''
  const end = toDate(last) ?? start
  const dayOf = (date: Date) =>
    `${wordOf(date, 'weekday', locale)} ${date.getDate()}${locale.startsWith('de') ? '.' : ''}`
  const withMonth = (date: Date) => `${dayOf(date)} ${wordOf(date, 'month', locale)}`
  if (toIsoDay(start) === toIsoDay(end)) return withMonth(start)
  const isOneMonth = toIsoDay(start).slice(0, 7) === toIsoDay(end).slice(0, 7)
  return `${isOneMonth ? dayOf(start) : withMonth(start)} – ${withMonth(end)}`
}

/** "2026-03-27", the calendar day on this device; empty for no date. */
export function toIsoDay(value: DateInput = new Date()): string {
  const date = toDate(value)
  return date ? `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}` : ''
}

/** The value of a date-and-time field, in local time and without seconds. */
export function toDatetimeLocalValue(value: DateInput): string {
  const date = value ? new Date(value) : null
  if (!date || Number.isNaN(date.getTime())) return ''
  return `${toIsoDay(date)}T${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`
}

/** The point in time (ISO 8601, UTC) that a date-and-time field stands for. */
export function fromDatetimeLocalValue(value: string | null | undefined): string | null {
  if (!value) return null
  const date = new Date(value)
  return Number.isNaN(date.getTime()) ? null : date.toISOString()
}

const dateForms = [
  /^(?<year>\d{4})-(?<month>\d{2})-(?<day>\d{2})/,
  /^(?<day>\d{2})\.(?<month>\d{2})\.(?<year>\d{4})/,
  /^(?<day>\d{2})\.(?<month>\d{2})\.(?<year>\d{2})$/,
  /^(?<month>\d{2})\/(?<day>\d{2})\/(?<year>\d{4})/,
]

/**
 * Reads "2024-05-06", "06.05.2024", "06.05.24" and "05/06/2024" (month first, unless only the other order
 * makes sense) as "2024-05-06"; anything else gives null.
 */
export function parseGermanOrIsoDate(value: unknown): string | null {
  if (typeof value !== 'string') return null
  const text = value.trim()
  const groups = dateForms.map((form) => form.exec(text)?.groups).find(Boolean)
  if (!groups) return null
  let { year = '', month = '', day = '' } = groups
  if (text[2] === '/' && Number(month) > 12 && Number(day) <= 12) [month, day] = [day, month]
  if (year.length === 2) year = `${Number(year) + 2000 <= new Date().getFullYear() + 1 ? '20' : '19'}${year}`
  const exists = Number(month) >= 1 && Number(month) <= 12 && Number(day) >= 1 && Number(day) <= 31
  return exists ? `${year}-${month}-${day}` : null
}

/** The moment of a stored time ("2026-03-27T08:00:00Z") as a number to compare; 0 where there is none. */
export const timeOf = (stamp: unknown): number => (typeof stamp === 'string' && Date.parse(stamp)) || 0
