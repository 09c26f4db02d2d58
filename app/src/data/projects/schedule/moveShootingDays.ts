import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { isRecord } from '@/shared/utils/plain'
import type { Project, SchedulePeriod } from '@/types'
import { getCalendarExclusions, type ScheduledProject } from './calendarExclusions'
import { listShootingDays, numberShootingDays } from './shootingDays'

export interface MovedDays {
  /** The shooting days before and after, as `listShootingDays` has them. */
  before: readonly string[]
  after: readonly string[]
  /** The new number of a shooting day, by its old one. Days without a date stand behind the last one that has one. */
  numberOf: (day: number) => number
}

const fields = [
  'shootSchedule',
  'calendarRegion',
  'excludeWeekendsFromCalendar',
  'excludeHolidaysFromCalendar',
] as const satisfies readonly (keyof ScheduledProject)[]

interface PeriodDays {
  period: SchedulePeriod
  /** Those on which people work, in their order. */
  days: string[]
}

function daysOfPeriods(project: ScheduledProject): PeriodDays[] {
  const exclusions = getCalendarExclusions(project)
  return (project.shootSchedule?.shootingPeriods ?? []).filter(isRecord).map((period) => ({
    period,
    days: Object.values(numberShootingDays({ shootingPeriods: [period] }, exclusions)),
  }))
}

/** Which period of a changed schedule is an old one. Without ids their dates tell them apart, and at last their place. */
function findPeriods(
  before: readonly PeriodDays[],
  after: readonly PeriodDays[],
): (PeriodDays | undefined)[] {
  return before.map(({ period: { id, start, end } }, place) => {
    const same = after.find(({ period }) =>
      id ? period.id === id : !period.id && period.start === start && period.end === end,
    )
    return same ?? (id || before.length !== after.length ? undefined : after[place])
  })
}

/**
 * Where the shooting days of a schedule are after a change; null where all stay. A day is the nth of its period and goes
 * where that goes, past others too. Whoever comes to a taken day waits without a date until one is free: so two days
 * change places one after the other, and nothing is mixed up.
 */
export function movedShootingDays(before: Project, after: Project): MovedDays | null {
  if (fields.every((field) => before[field] === after[field])) return null
  const [old, now] = [listShootingDays(before), listShootingDays(after)]
  const oldPeriods = daysOfPeriods(before)
  const found = findPeriods(oldPeriods, daysOfPeriods(after))
  const moves = oldPeriods.flatMap(({ days }, place) =>
    days.map((date, index) => ({ date, next: found[place]?.days[index] })),
  )
  const numbers = new Map<number, number>()
  const taken = new Set<number>()
  const claim = (date: string, next: string | undefined) => {
    const [from, to] = [old.indexOf(date) + 1, next ? now.indexOf(next) + 1 : 0]
    if (!to || numbers.has(from) || taken.has(to)) return
    numbers.set(from, to)
    taken.add(to)
  }
  // Of two periods that share a day, the one that leaves takes along what is shot there.
  const left = new Set(moves.flatMap(({ date, next }) => (next && next !== date ? [date] : [])))
  for (const { date, next } of moves) if (date === next && !left.has(date)) claim(date, next)
  for (const { date, next } of moves) if (date !== next) claim(date, next)

  const free = now.map((_, index) => index + 1).filter((number) => !taken.has(number))
  const waiting = old.map((_, index) => index + 1).filter((number) => !numbers.has(number))
  const numberOf = (day: number): number => {
    const place = day > old.length ? waiting.length + day - old.length - 1 : waiting.indexOf(day)
    return numbers.get(day) ?? free[place] ?? now.length + 1 + place - free.length
  }
  const isSame = old.join() === now.join() && old.every((_, index) => numberOf(index + 1) === index + 1)
  return isSame ? null : { before: old, after: now, numberOf }
}

function withMovedDate(sheet: CallSheet, { before, after, numberOf }: MovedDays): CallSheet {
  const dayOf = (date: string) => before.indexOf(date) + 1
  const dateOf = (day: number | undefined, date: string) => (day && after[numberOf(day) - 1]) || date
  const { date = '', selectedDates, isMultiDay, waitingDay } = sheet
  if (isMultiDay) return { ...sheet, selectedDates: selectedDates?.map((one) => dateOf(dayOf(one), one)) }
  const day = dayOf(date) || waitingDay
  if (!day) return sheet
  const number = numberOf(day)
  return { ...sheet, date: dateOf(day, date), waitingDay: number > after.length ? number : undefined }
}

/** What a project keeps by its shooting days follows them: their call times, and their call sheets. */
export function withMovedDays(project: Project, moved: MovedDays): Project {
  const { settings, callSheets } = project
  const times = Object.entries(settings?.dayCallTimes ?? {})
  return {
    ...project,
    ...(times.length && {
      settings: {
        ...settings,
        dayCallTimes: Object.fromEntries(times.map(([day, time]) => [moved.numberOf(Number(day)), time])),
      },
    }),
    ...(callSheets && { callSheets: callSheets.map((sheet) => withMovedDate(sheet, moved)) }),
  }
}
