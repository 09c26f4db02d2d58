/*
 * Reads, checks and describes the period of a booking, and carries its length over to another
 * start. `dateMode` decides whether the range or the single days count; the fields of the other
 * kind may be filled but are ignored by the check and the description.
 */
import { dayNumber, toDay } from '@common/wallTime'
import type { BookingPeriod } from '@/data/projects'
import type { Translate } from '@/i18n'
import { formatDate, formatDateSpan } from '@/shared/utils/dates'
import type { Category } from '@/types'

/**
 * Any mode but 'specific' becomes 'range', and missing dates become empty strings or an empty
 * list, so later code needs no checks for undefined.
 */
export const periodOf = (card: Partial<BookingPeriod> | Category): BookingPeriod => ({
  dateMode: card.dateMode === 'specific' ? 'specific' : 'range',
  startDate: card.startDate ?? '',
  endDate: card.endDate ?? '',
  specificDates: Array.isArray(card.specificDates) ? card.specificDates : [],
})

/**
 * Dates are compared as text, which works for zero-padded days with the year first. A range of one
 * day is valid.
 */
export const isValidPeriod = ({ dateMode, startDate, endDate, specificDates }: BookingPeriod): boolean =>
  dateMode === 'specific'
    ? specificDates.length > 0
    : startDate !== '' && endDate !== '' && startDate <= endDate

/** "2.2. – 5.2.2026", or the single days while they fit a line. */
export function describePeriod(t: Translate, period: BookingPeriod): string {
  const { dateMode, startDate, endDate, specificDates } = period
  if (dateMode === 'range') {
    return startDate
      ? formatDateSpan(startDate, endDate || startDate)
      : t('temporaryItems.noDates', 'No dates yet')
  }
  if (!specificDates.length) return t('temporaryItems.noDates', 'No dates yet')
  // Up to three days are listed. From four on, the text gives their number and the first in the
  // list, which is the earliest only if the list is sorted.
  if (specificDates.length < 4) return specificDates.map(formatDate).join(', ')
  return t('temporaryItems.dayCount', '{count} days from {first}', {
    count: specificDates.length,
    first: formatDate(specificDates[0]),
  })
}

/** The last day of a booking that begins on `start` and is as long as another one. */
export function endOfSameLength(start: string, { startDate, endDate }: BookingPeriod): string {
  if (!start || !startDate || !endDate) return start
  // A booking from 2026-02-02 to 2026-02-05 spans 3 days, so a start on 2026-03-10 gives
  // 2026-03-13. If the end lies before the start, the length counts as 0.
  return toDay(dayNumber(start) + Math.max(0, dayNumber(endDate) - dayNumber(startDate)))
}
