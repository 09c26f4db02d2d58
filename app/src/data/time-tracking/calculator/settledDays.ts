import { roundMoney } from '@common/money'
import { dayNumber, toDay } from '@common/wallTime'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { HandedInWeek, TimesheetProject } from '@/data/records/timesheetProjects'
import { weekOf } from '@/shared/utils/calendarDays'
import { compareTexts } from '@/shared/utils/compareTexts'
import { stableId } from '@/shared/utils/stableId'
import { collectBreaks } from './breaks'
import { rateOn } from './payRates'
import { type ComputedEntry, type ExtraLine, isComputed, type WeekDay } from './types'

/** All that the price of a day rests on besides the rules of its timesheet, in one text. */
export function basisOf(entry: TimeEntry): string {
  const { dayType, callTime, wrapTime, pauseMinutes, forceMealPenalty, gearUsage = [] } = entry
  const { perDiem, mileageKm, cateringDeduction } = entry
  return stableId(
    JSON.stringify([
      dayType || 'SHOOT',
      callTime || '',
      wrapTime || '',
      pauseMinutes ?? null,
      !!forceMealPenalty,
      perDiem || 0,
      mileageKm || 0,
      cateringDeduction || 0,
      collectBreaks(entry).map(({ startTime, endTime }) => [startTime, endTime]),
      gearUsage.map(({ refId, quantity, dayRate, currency }) => [refId, quantity, dayRate, currency]),
    ]),
  )
}

/** The rest of a lump sum can come onto a day that nobody has changed. */
const shareOf = (day: TimeEntry | ComputedEntry) => {
  const share = isComputed(day) && day.payLines.find((line) => line.share === 'contract')
  return share ? ` ${share.amount}` : ''
}

/** Each day of a week in one text, in their order. */
const textsOfWeek = (days: readonly (TimeEntry | ComputedEntry)[], monday: number) =>
  days
    .filter(({ date }) => weekOf(dayNumber(date)) === monday)
    .map((day) => ({ date: day.date, text: `${day.date} ${basisOf(day)}${shareOf(day)}` }))
    .sort((one, other) => compareTexts(one.text, other.text))

const joinedId = (days: ReturnType<typeof textsOfWeek>) => stableId(days.map(({ text }) => text).join())

/** What the pay of a week's days rests on: overtime and surcharges of one follow from those before it. */
export const weekBasisOf = (days: readonly (TimeEntry | ComputedEntry)[], monday: number): string =>
  joinedId(textsOfWeek(days, monday))

/** The same as it was once each day of the week was noted, one after the other. */
export function weekBasesOf(
  days: readonly (TimeEntry | ComputedEntry)[],
  monday: number,
): { until: string; basis: string }[] {
  const ofWeek = textsOfWeek(days, monday)
  return ofWeek.map(({ date }, index) => ({ until: date, basis: joinedId(ofWeek.slice(0, index + 1)) }))
}

/** The week with that Monday as production has it; undefined where nobody handed it in. */
export function findHandedInWeek(
  { handedInWeeks = [] }: Pick<TimesheetProject, 'handedInWeeks'>,
  monday: string,
): HandedInWeek | undefined {
  const versions = handedInWeeks.filter(({ weekStart }) => weekStart === monday)
  return versions.reduce<HandedInWeek | undefined>(
    (last, week) => (last && last.version > week.version ? last : week),
    undefined,
  )
}

/** Whether others look at a week, so that it stays as it is. */
export const isWithProduction = (week: HandedInWeek | undefined): week is HandedInWeek =>
  week?.status === 'submitted' || week?.status === 'approved'

/** What the work of handed-in days pays, as timesheets show it: per diem, kilometres and gear aside. */
export const payOfDays = (days: readonly WeekDay[]): number =>
  roundMoney(days.reduce((sum, { earnings, extras }) => sum + earnings - extrasOf(extras), 0))

const extrasOf = (extras: readonly ExtraLine[] = []) => extras.reduce((sum, { amount }) => sum + amount, 0)

/** Whether a day is the one that production has. */
export const isSameDay = (entry: TimeEntry, day: WeekDay | undefined): boolean =>
  !!day &&
  (day.basis
    ? day.basis === basisOf(entry)
    : day.callTime === (entry.callTime ?? '') && day.wrapTime === (entry.wrapTime ?? ''))

/**
 * Whether a day was handed in with what only later days pay: versions of the application that know no earlier rates price
 * all days by the last one. What production has approved, both have agreed on.
 */
export function hasLaterRate(
  { date, figures }: WeekDay,
  { status }: HandedInWeek,
  sheet: TimesheetProject,
): boolean {
  const last = sheet.rate?.amount
  if (status !== 'submitted' || !last || rateOn(sheet, date).amount === last) return false
  return !!figures?.payLines.some(({ price }) => price === last)
}

function settledDay(entry: TimeEntry, sheet: TimesheetProject) {
  if (!sheet.handedInWeeks?.length) return null
  const week = findHandedInWeek(sheet, toDay(weekOf(dayNumber(entry.date))))
  if (!isWithProduction(week)) return null
  const day = week.days.find(({ date }) => date === entry.date)
  if (!day?.figures || !isSameDay(entry, day) || hasLaterRate(day, week, sheet)) return null
  return { ...day, figures: day.figures, week }
}

/** Whether production has the day, so that its pay stays. */
export const isSettledDay = (entry: TimeEntry, sheet: TimesheetProject): boolean =>
  settledDay(entry, sheet) !== null

/** A day that was handed in keeps its price, whatever the rate is by now; what production changed stands below it. */
export function withSettledPrice(entry: ComputedEntry, sheet: TimesheetProject): ComputedEntry {
  const settled = settledDay(entry, sheet)
  if (!settled) return entry
  const { date, figures, earnings, week } = settled
  const change = week.status === 'approved' ? roundMoney(earnings - (week.before?.[date] ?? earnings)) : 0
  if (!change) return { ...entry, ...figures }
  return {
    ...entry,
    ...figures,
    payLines: [...figures.payLines, { kind: 'production', amount: change }],
    totalEarnings: roundMoney(figures.totalEarnings + change),
  }
}

/** What such a day brought besides its pay. */
export const settledExtras = (entry: TimeEntry, sheet: TimesheetProject): readonly ExtraLine[] | undefined =>
  settledDay(entry, sheet)?.extras
