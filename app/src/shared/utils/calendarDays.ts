import { dayNumber, monthNumber, toDay, toMonth, weekdayOf } from '@common/wallTime'

/** The Monday of a day's week. */
export const weekOf = (day: number): number => day - ((weekdayOf(day) + 6) % 7)

export const isWeekend = (day: number): boolean => weekdayOf(day) % 6 === 0

/** The first day of the month that is so many months away. */
export function monthFrom(day: number, months = 0): number {
  return dayNumber(`${toMonth(monthNumber(toDay(day)) + months)}-01`)
}

/** The same day so many months away, or the last day of that month. */
export const sameDayOf = (day: number, months: number): number =>
  Math.min(monthFrom(day, months) + Number(toDay(day).slice(8)) - 1, monthFrom(day, months + 1) - 1)

/** The Mondays of the weeks that a month touches. */
export function weeksOfMonth(day: number): number[] {
  const first = weekOf(monthFrom(day))
  const count = Math.ceil((monthFrom(day, 1) - first) / 7)
  return Array.from({ length: count }, (_, week) => first + week * 7)
}

/** The number of a week (ISO 8601), from its Monday: week 1 holds the first Thursday of the year. */
export function weekNumber(monday: number): number {
  const thursday = monday + 3
  return Math.floor((thursday - dayNumber(`${toDay(thursday).slice(0, 4)}-01-01`)) / 7) + 1
}
