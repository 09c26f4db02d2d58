/*
 * Tells how long ago a time was, rounded down to whole units: 90 seconds give "1 min ago". The
 * limits are tried from the smallest up, so a time slightly ahead of now also reads "just now".
 */
import type { Translate } from '@/i18n'
import { formatDate } from '@/shared/utils/dates'

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

/** "4 min ago"; after a month the date. */
export function ageText(t: Translate, time: string | null | undefined, now = Date.now()): string {
  // A missing or unreadable time becomes NaN here and ends as an empty text.
  const age = now - Date.parse(time ?? '')
  if (Number.isNaN(age)) return ''
  if (age < minute) return t('common.age.now', 'just now')
  if (age < hour) return t('common.age.minutes', '{count} min ago', { count: Math.floor(age / minute) })
  if (age < day) return t('common.age.hours', '{count} h ago', { count: Math.floor(age / hour) })
  if (age < 30 * day) return t('common.age.days', '{count} d ago', { count: Math.floor(age / day) })
  return formatDate(time)
}
