/*
 * Reads the ends of periods into number tuples, reduces each period to the one or two days worth
 * showing, and decides from all of them where a year is written.
 */
import { parseGermanOrIsoDate } from '@/shared/utils/dates'
import type { SchedulePeriod } from '@/types'

type Day = [year: number, month: number, day: number]

const readDay = (value: unknown): Day | null => {
  const text = parseGermanOrIsoDate(value)
  return text ? (text.split('-').map(Number) as Day) : null
}

/** All periods in one line: "1.3 – 5.3, 10.3.2026"; each day has its year once there are several. */
export function formatScheduleDateLabel(
  periods: readonly Partial<SchedulePeriod>[] | null | undefined,
): string {
  const entries = (periods ?? []).flatMap((period) => {
    const days = [readDay(period?.start), readDay(period?.end)].filter((day) => day !== null)
    // Compared as text, since two arrays with equal numbers are not `===`.
    const isOneDay = days.length === 2 && String(days[0]) === String(days[1])
    return days.length ? [isOneDay ? days.slice(1) : days] : []
  })
  const lastDay = entries.at(-1)?.at(-1)
  const hasSeveralYears = new Set(entries.flat().map(([year]) => year)).size > 1
  const format = (date: Day) => {
    const [year, month, day] = date
    // `lastDay` is the very tuple, so an earlier period on the same date gets no year from it.
    return `${day}.${month}${hasSeveralYears || date === lastDay ? `.${year}` : ''}`
  }
  return entries.map((days) => days.map(format).join(' – ')).join(', ')
}
