/**
 * Turns a time into words by its distance from now, in the largest unit that fits.
 */
const minute = 60
const hour = 3600
const day = 86_400
/**
 * Name, length and exclusive limit in seconds. Limits must rise, as the first match wins.
 */
const units = [
  ['second', 1, minute],
  ['minute', minute, hour],
  ['hour', hour, day],
  ['day', day, 7 * day],
  ['week', 7 * day, 30 * day],
  ['month', 30 * day, 365 * day],
  ['year', 365 * day, Number.POSITIVE_INFINITY],
] as const

/** "4 days ago", "in 2 minutes"; nothing for what is no time. */
export function formatRelativeTime(
  time: string | null | undefined,
  locale: string,
  now = Date.now(),
): string {
  const seconds = Math.round((Date.parse(time ?? '') - now) / 1000)
  // An unreadable time gives NaN, which is below no limit, not even infinity.
  const fitting = units.find(([, , limit]) => Math.abs(seconds) < limit)
  if (!fitting) return ''
  const [unit, length] = fitting
  return new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }).format(Math.round(seconds / length), unit)
}
