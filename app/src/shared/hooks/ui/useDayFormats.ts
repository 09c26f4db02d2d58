import { dayMs } from '@common/wallTime'
import { useMemo } from 'react'
import { type Locale, useTranslation } from '@/i18n'
import { runsOf } from '@/shared/utils/dayRuns'

/** Days are counted since 1970 and know no zone, so they are written as Greenwich sees them. */
const formatOf = (locale: Locale, options: Intl.DateTimeFormatOptions) =>
  new Intl.DateTimeFormat(locale === 'en' ? 'en-GB' : locale, { ...options, timeZone: 'UTC' })

const formatter = (locale: Locale, options: Intl.DateTimeFormatOptions) => {
  const format = formatOf(locale, options)
  return (day: number) => format.format(day * dayMs)
}

const weekFormatter = (locale: Locale, options: Intl.DateTimeFormatOptions) => {
  const format = formatOf(locale, options)
  return (monday: number) => format.formatRange(monday * dayMs, (monday + 6) * dayMs)
}

/** Without years, which a range would name where the year turns, and which no narrow column holds. */
const shortDaysFormatter = (locale: Locale) => {
  const format = formatOf(locale, { day: 'numeric', month: 'short' })
  const yearOf = (day: number) => new Date(day * dayMs).getUTCFullYear()
  return (first: number, last: number) =>
    yearOf(first) === yearOf(last)
      ? format.formatRange(first * dayMs, last * dayMs)
      : `${format.format(first * dayMs)} – ${format.format(last * dayMs)}`
}

/** How calendars write a day (its number since 1970). */
export function useDayFormats() {
  const { locale } = useTranslation()
  return useMemo(() => {
    const shortDays = shortDaysFormatter(locale)
    return {
      /** "February 2026" */
      month: formatter(locale, { month: 'long', year: 'numeric' }),
      /** "Feb 2026" */
      shortMonth: formatter(locale, { month: 'short', year: 'numeric' }),
      /** "16 – 22 February", from its Monday */
      week: weekFormatter(locale, { day: 'numeric', month: 'long' }),
      /** "16 – 22 Feb", from its Monday */
      shortWeek: (monday: number) => shortDays(monday, monday + 6),
      /** "1 – 3 Jan" */
      shortDays,
      /** "1 – 3 Jan, 8 Jan" */
      shortRuns: (days: readonly number[]) =>
        runsOf(days)
          .map(([first, last]) => shortDays(first, last))
          .join(', '),
      monthName: formatter(locale, { month: 'long' }),
      /** "26 Jan" */
      dayAndMonth: formatter(locale, { day: 'numeric', month: 'short' }),
      /** "20 February" */
      date: formatter(locale, { day: 'numeric', month: 'long' }),
      /** "Mon" */
      weekday: formatter(locale, { weekday: 'short' }),
      weekdayName: formatter(locale, { weekday: 'long' }),
      /** "M" */
      initial: formatter(locale, { weekday: 'narrow' }),
      /** "Friday, 20 February" */
      wholeDay: formatter(locale, { weekday: 'long', day: 'numeric', month: 'long' }),
      /** "Fri 20 February" */
      full: formatter(locale, { weekday: 'short', day: 'numeric', month: 'long' }),
    }
  }, [locale])
}

export type DayFormats = ReturnType<typeof useDayFormats>
