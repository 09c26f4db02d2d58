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
  /** Whether any day has another date or number now; else only the notes below are others. */
  isRenumbered: boolean
  /** See `ShootSchedule`. */
  guests: readonly string[]
  waiting: readonly string[]
}

const fields = [
  'shootSchedule',
  'calendarRegion',
  'excludeWeekendsFromCalendar',
  'excludeHolidaysFromCalendar',
] as const satisfies readonly (keyof ScheduledProject)[]

export const isSameSchedule = (one: Project, other: Project): boolean =>
  fields.every((field) => one[field] === other[field])

interface PeriodDays {
  period: SchedulePeriod
  /** The days on which people work, in their order. */
  days: string[]
  /** The name of each of these days, whatever its date is; "" where nothing tells this period from another one. */
  names: string[]
}

export function daysOfPeriods(project: ScheduledProject): PeriodDays[] {
  const exclusions = getCalendarExclusions(project)
  const periods = (project.shootSchedule?.shootingPeriods ?? []).filter(isRecord)
  // In older projects the first one that somebody typed has no id.
  const isOnlyOne = periods.filter(({ id }) => !id).length === 1
  return periods.map((period) => {
    const days = Object.values(numberShootingDays({ shootingPeriods: [period] }, exclusions))
    const id = period.id || (isOnlyOne && '-')
    return { period, days, names: days.map((_, index) => (id ? `${index} ${id}` : '')) }
  })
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

/** The dates that waiting days had, by their numbers. Older versions leave them there when such a day gets a date. */
const datesOfWaiting = ({ shootSchedule }: Project, count: number): ReadonlyMap<number, string> =>
  new Map(
    (shootSchedule?._waiting ?? [])
      .map((entry) => entry.split(' '))
      .map(([day, date = '']): [number, string] => [Number(day), date])
      .filter(([day]) => day > count),
  )

/**
 * Where the shooting days of a schedule are after a change; null where all stay. A day is the nth of its period and goes
 * where that goes, past others too. Whoever comes to a taken day waits without a date until one is free: so two days
 * change places one after the other, and nothing is mixed up. A day that its period has lost goes back to its date with
 * another one: so a single day can be taken out of a week. `hasShotsAfter` knows whether shots wait too.
 */
export function movedShootingDays(
  before: Project,
  after: Project,
  hasShotsAfter: (day: number) => boolean = () => false,
): MovedDays | null {
  if (isSameSchedule(before, after)) return null
  const old = listShootingDays(before)
  const now = listShootingDays(after)
  const isWaiting =
    hasShotsAfter(old.length) ||
    Object.keys(before.settings?.dayCallTimes ?? {}).some((day) => Number(day) > old.length) ||
    before.callSheets?.some(({ waitingDay }) => waitingDay)
  const oldPeriods = daysOfPeriods(before)
  const newPeriods = daysOfPeriods(after)
  const found = findPeriods(oldPeriods, newPeriods)
  const guestsBefore = new Set(before.shootSchedule?._guests)
  const moves = oldPeriods
    .flatMap(({ days, names }, place) =>
      days.map((date, index) => {
        const name = names[index] ?? ''
        const next = found[place]?.days[index]
        return { name, date, next, length: days.length, isGuest: guestsBefore.has(name) }
      }),
    )
    .sort((one, other) => Number(one.isGuest) - Number(other.isGuest) || other.length - one.length)
  const numbers = new Map<number, number>()
  const taken = new Set<number>()
  const claim = (date: string, next: string | undefined) => {
    const from = old.indexOf(date) + 1
    const to = next ? now.indexOf(next) + 1 : 0
    if (!to || numbers.has(from) || taken.has(to)) return
    numbers.set(from, to)
    taken.add(to)
  }
  const hosts = new Map<string, number>()
  for (const { date, next, length, isGuest } of moves) {
    if (date === next && !isGuest && !hosts.has(date)) hosts.set(date, length)
  }
  // Of two periods that share a day, the one that had it first takes along what is shot there. Where nobody knows which
  // one that was, a second unit, which has fewer days, leaves it to the main one.
  const isLeaving = ({ date, next, length, isGuest }: (typeof moves)[number]) =>
    next && next !== date && (isGuest ? !hosts.has(date) : length >= (hosts.get(date) ?? 0))
  const left = new Set(moves.filter(isLeaving).map(({ date }) => date))
  for (const { date, next } of moves) {
    if (date === next && !left.has(date)) claim(date, next)
  }
  for (const { date, next } of moves) {
    if (date !== next) claim(date, next)
  }

  const dates = new Map(old.map((date, index) => [index + 1, date]))
  for (const [day, date] of datesOfWaiting(before, old.length)) dates.set(day, date)
  for (const [day, date] of dates) {
    const to = now.indexOf(date) + 1
    if (!to || numbers.has(day) || taken.has(to) || left.has(date)) continue
    numbers.set(day, to)
    taken.add(to)
  }
  const returned = [...numbers.keys()].filter((day) => day > old.length)

  const free = now.map((_, index) => index + 1).filter((number) => !taken.has(number))
  const waiting = old.map((_, index) => index + 1).filter((number) => !numbers.has(number))
  const hasLeft = (date = '') => left.has(date)
  // Whoever has come to a day on top of another one gets it before that one, which leaves it for a taken day.
  const due = isWaiting
    ? free.filter((number) => hasLeft(now[number - 1])).map((_, index) => old.length + 1 + index)
    : []
  const leaving = waiting.findIndex((number) => hasLeft(old[number - 1]))
  waiting.splice(leaving < 0 ? waiting.length : leaving, 0, ...due)
  const numberOf = (day: number): number => {
    const number = day - returned.filter((other) => other < day).length
    const later = number - old.length - due.length
    const place = later > 0 ? waiting.length + later - 1 : waiting.indexOf(number)
    return numbers.get(day) ?? free[place] ?? now.length + 1 + place - free.length
  }

  const hostOf = new Map<string, string>()
  for (const { name, date, next = '' } of moves) {
    if (numbers.get(old.indexOf(date) + 1) === now.indexOf(next) + 1 && !hostOf.has(next))
      hostOf.set(next, name)
  }
  const guests = newPeriods.flatMap(({ days, names }) =>
    names.filter((name, index) => name && (hostOf.get(days[index] ?? '') ?? name) !== name),
  )
  const isRenumbered = old.join() !== now.join() || old.some((_, index) => numberOf(index + 1) !== index + 1)
  const stillWaiting = [...dates]
    .map(([day, date]) => ({ day: numberOf(day), date }))
    .filter(({ day }) => day > now.length)
    .map(({ day, date }) => `${day} ${date}`)
  const { _guests = [], _waiting = [] } = after.shootSchedule ?? {}
  const isNoted = guests.join() === _guests.join() && stillWaiting.join() === _waiting.join()
  return isRenumbered || !isNoted
    ? { before: old, after: now, numberOf, isRenumbered, guests, waiting: stillWaiting }
    : null
}

/** What was written for each day of a sheet goes with that day: the first one's stands apart, the others' by their dates. */
function withMovedDates(
  sheet: CallSheet,
  days: readonly string[],
  moved: (date: string) => string,
): CallSheet {
  const { snapshot, daySnapshots = {} } = sheet
  const [first] = days.toSorted()
  // Of two that are one day now, what is shot there counts, not what the sheet said of a day without a shoot.
  const order = days.toSorted((a, b) => Number(moved(a) !== a) - Number(moved(b) !== b))
  const written = new Map(order.map((date) => [moved(date), date === first ? snapshot : daySnapshots[date]]))
  const dates = [...written.keys()].sort()
  const [date = sheet.date, ...later] = dates
  return {
    ...sheet,
    date,
    selectedDates: dates,
    snapshot: written.get(date ?? ''),
    ...((later.length || sheet.daySnapshots) && {
      daySnapshots: Object.fromEntries(
        later.flatMap((day) => {
          const snapshotOfDay = written.get(day)
          return snapshotOfDay ? [[day, snapshotOfDay]] : []
        }),
      ),
    }),
  }
}

function onMovedDate(sheet: CallSheet, { before, after, numberOf }: MovedDays): CallSheet {
  const dayOf = (date: string) => before.indexOf(date) + 1
  const dateOf = (day: number | undefined, date: string) => (day && after[numberOf(day) - 1]) || date
  const { isMultiDay, waitingDay } = sheet
  // Older versions wrote a time behind the day.
  const [date = '', ...selectedDates] = [sheet.date ?? '', ...(sheet.selectedDates ?? [])].map((one) =>
    one.slice(0, 10),
  )
  if (isMultiDay && selectedDates.length) {
    const taken = selectedDates.flatMap((one) => (dayOf(one) ? dateOf(dayOf(one), one) : []))
    // A day that waits stands there by its old date. Once another one comes to that, it has a new one too.
    const waits = (one: string) => !dayOf(one) && taken.includes(one)
    return withMovedDates(sheet, selectedDates, (one) =>
      dateOf(waits(one) ? before.length + 1 : dayOf(one), one),
    )
  }
  // Whoever waits stands there by a date that may be another day's by now.
  const day = waitingDay || dayOf(date)
  if (!day) return sheet
  const number = numberOf(day)
  return { ...sheet, date: dateOf(day, date), waitingDay: number > after.length ? number : undefined }
}

/** A sheet goes with its day. A title that names the number of that day goes on naming it, or two sheets had the same one. */
export function withMovedDate(sheet: CallSheet, moved: MovedDays): CallSheet {
  const next = onMovedDate(sheet, moved)
  const day = moved.after.indexOf(next.date ?? '') + 1
  if (!day || next.waitingDay || !next._numbered || next.title !== next._numbered) return next
  const title = next._numbered.replace(/\d+/, String(day))
  return { ...next, title, _numbered: title }
}

/** What a project keeps by its shooting days follows them: their call times, and their call sheets. */
export function withMovedDays(project: Project, moved: MovedDays): Project {
  const { settings, callSheets, shootSchedule } = project
  const times = Object.entries(settings?.dayCallTimes ?? {})
  return {
    ...project,
    ...(shootSchedule && {
      shootSchedule: {
        ...shootSchedule,
        ...((moved.guests.length || shootSchedule._guests) && { _guests: moved.guests }),
        ...((moved.waiting.length || shootSchedule._waiting) && { _waiting: moved.waiting }),
      },
    }),
    ...(times.length && {
      settings: {
        ...settings,
        dayCallTimes: Object.fromEntries(times.map(([day, time]) => [moved.numberOf(Number(day)), time])),
      },
    }),
    ...(callSheets && { callSheets: callSheets.map((sheet) => withMovedDate(sheet, moved)) }),
  }
}
