import { dayMs } from '@common/wallTime'
import { useMemo } from 'react'
import { type Locale, useTranslation } from '@/i18n'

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
const shortWeekFormatter = (locale: Locale) => {
  const options = { day: 'numeric', month: 'short' } as const
  const week = weekFormatter(locale, options)
  const day = formatter(locale, options)
  const yearOf = (number: number) => new Date(number * dayMs).getUTCFullYear()
  return (monday: number) =>
    yearOf(monday) === yearOf(monday + 6) ? week(monday) : `${day(monday)} – ${day(monday + 6)}`
}

/** How calendars write a day (its number since 1970). */
export function useDayFormats() {
  const { locale } = useTranslation()
  return useMemo(
    () => ({
      /** "February 2026" */
      month: formatter(locale, { month: 'long', year: 'numeric' }),
      /** "Feb 2026" */
      shortMonth: formatter(locale, { month: 'short', year: 'numeric' }),
      /** "16 – 22 February", from its Monday */
      week: weekFormatter(locale, { day: 'numeric', month: 'long' }),
      /** "16 – 22 Feb" */
      shortWeek: shortWeekFormatter(locale),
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
    }),
    [locale],
  )
}

export type DayFormats = ReturnType<typeof useDayFormats>
