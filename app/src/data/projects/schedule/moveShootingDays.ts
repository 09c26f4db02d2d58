import { isRecord } from '@/shared/utils/plain'
import type { Project, SchedulePeriod } from '@/types'
import { getCalendarExclusions, type ScheduledProject } from './calendarExclusions'
import { listShootingDays, numberShootingDays } from './shootingDays'

export interface MovedDays {
  /** The new number of a shooting day, by its old one. */
  numberOf: (day: number) => number
  /** The new date of a day whose whole period was moved; else the same one. */
  dateOf: (date: string) => string
}

const fields = [
  'shootSchedule',
  'calendarRegion',
  'excludeWeekendsFromCalendar',
  'excludeHolidaysFromCalendar',
] as const satisfies readonly (keyof ScheduledProject)[]

/** The worked days of each period, in their order. */
function daysOfPeriods(project: ScheduledProject): { period: SchedulePeriod; days: string[] }[] {
  const exclusions = getCalendarExclusions(project)
  return (project.shootSchedule?.shootingPeriods ?? []).filter(isRecord).map((period) => ({
    period,
    days: Object.values(numberShootingDays({ shootingPeriods: [period] }, exclusions)),
  }))
}

/** Shots name the nth day. A day is the nth of its period: it goes where that goes, past others too. Null where all stay. */
export function movedShootingDays(before: Project, after: Project): MovedDays | null {
  if (fields.every((field) => before[field] === after[field])) return null
  const [old, now] = [listShootingDays(before), listShootingDays(after)]
  if (old.join() === now.join()) return null
  const [oldPeriods, newPeriods] = [daysOfPeriods(before), daysOfPeriods(after)]
  /** Older periods have no id: then their dates tell them apart, and at last their place. */
  const sameAs = ({ id, start, end }: SchedulePeriod, place: number) =>
    newPeriods.find(({ period }) =>
      id ? period.id === id : !period.id && period.start === start && period.end === end,
    ) ?? (id || oldPeriods.length !== newPeriods.length ? undefined : newPeriods[place])

  const dates = new Map<string, string>()
  const numbers = new Map<number, number>()
  for (const [place, { period, days }] of oldPeriods.entries()) {
    const match = sameAs(period, place)
    for (const [index, date] of days.entries()) {
      const next = match?.days[index]
      const number = old.indexOf(date) + 1
      if (!next || numbers.has(number)) continue // Where two periods share a day, the first one has it.
      numbers.set(number, now.indexOf(next) + 1)
      if (match.period.start !== period.start && match.days.length === days.length) dates.set(date, next)
    }
  }
  // Days that have lost their date take the new ones, in their order, or wait behind the last.
  const taken = new Set(numbers.values())
  const isFree = (number: number) => !taken.has(number)
  const free = now.map((_, index) => index + 1).filter(isFree)
  const numberOf = (day: number): number => {
    const known = numbers.get(day)
    if (known) return known
    const waiting = Math.max(0, day - old.length - 1)
    const lost = old.map((_, index) => index + 1).filter((number) => !numbers.has(number))
    const place = day > old.length ? lost.length + waiting : lost.indexOf(day)
    return free[place] ?? now.length + 1 + place - free.length
  }
  return { numberOf, dateOf: (date) => dates.get(date) ?? date }
}

/** What a project keeps by its shooting days follows them: their call times, and their call sheets. */
export function withMovedDays(project: Project, { numberOf, dateOf }: MovedDays): Project {
  const { settings, callSheets } = project
  const times = Object.entries(settings?.dayCallTimes ?? {})
  return {
    ...project,
    ...(times.length && {
      settings: {
        ...settings,
        dayCallTimes: Object.fromEntries(times.map(([day, time]) => [numberOf(Number(day)), time])),
      },
    }),
    ...(callSheets?.some(({ date = '' }) => dateOf(date) !== date) && {
      callSheets: callSheets.map((sheet) => ({
        ...sheet,
        ...(sheet.date && { date: dateOf(sheet.date) }),
        ...(sheet.selectedDates && { selectedDates: sheet.selectedDates.map(dateOf) }),
      })),
    }),
  }
}
