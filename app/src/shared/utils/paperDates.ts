import type { SchedulePeriod } from '@/types'
import { type DateInput, formatDate, formatDateSpan, formatDateTime, toIsoDay } from './dates'

const formats = new Map<string, Intl.DateTimeFormat>()

/** In UTC it stays right on a device that travels: a format keeps the time zone in which it was made. */
function longFormat(locale: string): Intl.DateTimeFormat {
  const region = locale === 'en' ? 'en-GB' : locale
  const format =
    formats.get(region) ??
    new Intl.DateTimeFormat(region, { day: 'numeric', month: 'long', year: 'numeric', timeZone: 'UTC' })
  formats.set(region, format)
  return format
}

const dayStart = (value: unknown): Date | null => {
  const day = typeof value === 'string' ? toIsoDay(value) : ''
  const date = new Date(`${day}T00:00Z`)
  // A day that does not exist must not cost the whole document.
  return Number.isNaN(date.getTime()) ? null : date
}

/** "5 March 2026"; empty for no date. */
export function formatPdfDate(value: unknown, locale: string): string {
  const date = dayStart(value)
  return date ? longFormat(locale).format(date) : ''
}

/** A narrow column breaks a period between its dates only. */
const keepDates = (period: string) => period.replace(/(?<!–)\s(?!–)/g, '\u00A0')

/** "9 – 10 March 2026"; empty without a start. */
export function formatPdfPeriod({ start, end }: SchedulePeriod, locale: string): string {
  const first = dayStart(start)
  const last = dayStart(end)
  if (!first) return ''
  const format = longFormat(locale)
  return keepDates(last && last > first ? format.formatRange(first, last) : format.format(first))
}

/** How a customer reads a day in mails, pages and lines. In English 2.4. could be February: there the month is a word. */
export const dateForCustomer = (day: DateInput, language: string): string =>
  language === 'en' ? formatPdfDate(day, 'en') : formatDate(day)

export const momentForCustomer = (moment: string, language: string): string =>
  formatDateTime(moment).replace(formatDate(moment), dateForCustomer(moment, language))

export const periodForCustomer = (start: DateInput, end: DateInput, language: string): string =>
  language === 'en'
    ? formatPdfPeriod({ start: String(start ?? ''), end: String(end ?? '') }, 'en').replace(/\s/g, ' ')
    : formatDateSpan(start, end)
