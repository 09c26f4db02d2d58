import type { ShootSchedule } from '@/types'

export interface ShootingDayOptions {
  excludeWeekends?: boolean
  excludeHolidays?: boolean
  /** Calendar days as "YYYY-MM-DD", or as dates in local time. */
  holidays?: readonly (string | Date)[]
}

/** A longer period is a typing error, such as a wrong year. */
const longestPeriod = 366
const dayLength = 86_400_000

/** Nobody shoots for so long: its days are not counted. */
export const isTooLong = (start: string, end: string) => dayNumber(end) - dayNumber(start) >= longestPeriod

/** Days since 1970 without any time zone; NaN for a day that does not exist. */
export function dayNumber(text: unknown): number {
  const match = typeof text === 'string' ? /^(\d{4})-(\d{2})-(\d{2})$/.exec(text.trim()) : null
  if (!match) return Number.NaN
  const time = Date.UTC(Number(match[1]), Number(match[2]) - 1, Number(match[3]))
  return toDay(time / dayLength) === match[0] ? time / dayLength : Number.NaN
}

export const toDay = (day: number) => new Date(day * dayLength).toISOString().slice(0, 10)

/** The calendar day ("YYYY-MM-DD") of each shooting day, by its number from 1. */
export function numberShootingDays(
  schedule: Pick<ShootSchedule, 'shootingPeriods'> | null | undefined,
  { excludeWeekends = false, excludeHolidays = false, holidays = [] }: ShootingDayOptions = {},
): Record<number, string> {
  const free = new Set(
    excludeHolidays
      ? holidays.map((day) =>
          typeof day === 'string'
            ? dayNumber(day)
            : Date.UTC(day.getFullYear(), day.getMonth(), day.getDate()) / dayLength,
        )
      : [],
  )
  const days: Record<number, string> = {}
  let number = 1
  for (const period of schedule?.shootingPeriods ?? []) {
    const first = dayNumber(period?.start)
    const last = period?.end ? dayNumber(period.end) : first
    if (!(last >= first) || last - first >= longestPeriod) continue
    for (let day = first; day <= last; day++) {
      const weekday = (day + 4) % 7 // 1 January 1970 was a Thursday; 0 is Sunday
      if ((excludeWeekends && (weekday === 0 || weekday === 6)) || free.has(day)) continue
      days[number++] = toDay(day)
    }
  }
  return days
}

/** Each shooting day once and in the order of the calendar, however the periods overlap: what people count. */
export const listShootingDays = (schedule: Parameters<typeof numberShootingDays>[0]): string[] =>
  [...new Set(Object.values(numberShootingDays(schedule)))].sort()
