/*
 * Works out how many hours of a shift lie in the night, and what a public holiday adds to the pay.
 * Clock times become minutes of a day, and whatever passes midnight is split in two, so that shift
 * and night window can be compared piece by piece. Night hours are counted for a whole shift or
 * for its overtime tail alone, and the holiday surcharge takes such counts as plain numbers.
 * Nothing is kept between calls.
 */
import { roundMoney } from '@common/money'
import { dayNumber, readTime } from '@common/wallTime'
import type { Agreement, SeasonalNightWindow } from '@/data/records/customAgreements'
import { spanMinutes } from './breaks'
import { minutesOf } from './wholeMinutes'

export interface NightWindow {
  start: string
  end: string
}

const usualNight: NightWindow = { start: '22:00', end: '06:00' }

export function pickNightWindow(
  usual: NightWindow = usualNight,
  seasonal: readonly SeasonalNightWindow[] = [],
  date?: string,
): NightWindow {
  // Without a date that can be read no season can be told, so the usual window stands.
  if (!date || Number.isNaN(dayNumber(date))) return usual
  // Month and day become one number that sorts like the calendar: 15 November is 1115.
  const day = Number(date.slice(5, 7)) * 100 + Number(date.slice(8, 10))
  const window = seasonal.find(({ fromMonth, fromDay, toMonth, toDay }) => {
    const from = fromMonth * 100 + fromDay
    const to = toMonth * 100 + toDay
    // A season may run over New Year: from 1001 to 331, day 1115 fits because it is past the
    // start, and day 215 because it is before the end. Both bounds belong to the season, and the
    // first season that fits wins.
    return from > to ? day >= from || day <= to : day >= from && day <= to
  })
  return window ? { start: window.start, end: window.end } : usual
}

type Interval = readonly [start: number, end: number]

/** Minutes of a day; what passes midnight is two pieces. */
const pieces = (start: number, end: number): Interval[] =>
  end > start
    ? [[start, end]]
    : [
        [start, 1440],
        [0, end],
      ]

/**
 * Pairs that don't meet give a negative length, which counts as 0. For 18:00 to 02:00 against
 * 22:00 to 06:00, two pairs give 120 minutes each, thus 4 hours.
 */
const overlap = (some: readonly Interval[], others: readonly Interval[]) =>
  some
    .flatMap(([start, end]) => others.map(([from, to]) => Math.min(end, to) - Math.max(start, from)))
    .reduce((sum, minutes) => sum + Math.max(0, minutes), 0)

/**
 * Each bound falls back by itself; `??` keeps a bound of midnight, which is 0.
 */
const piecesOf = (window: Partial<NightWindow> = {}) =>
  pieces(readTime(window.start) ?? 22 * 60, readTime(window.end) ?? 6 * 60)

/** The hours of a shift, or of a break, that lie in the night. */
export function nightMinutesOverlap(callTime: unknown, wrapTime: unknown, window?: NightWindow): number {
  const call = readTime(callTime)
  const wrap = readTime(wrapTime)
  // Equal times would otherwise become two pieces that fill the whole day.
  if (call === null || wrap === null || call === wrap) return 0
  return overlap(pieces(call, wrap), piecesOf(window)) / 60
}

/** The night hours within the overtime at the end of a shift. */
export function nightOvertimeHours(
  callTime: unknown,
  wrapTime: unknown,
  window: NightWindow | undefined,
  standardDailyHours: number | undefined,
  pauseMinutes: number,
  overtimeHours: number,
): number {
  const call = readTime(callTime)
  const wrap = readTime(wrapTime)
  if (!(overtimeHours > 0) || call === null || wrap === null) return 0
  const regular = (standardDailyHours || 10) * 60 + (pauseMinutes || 0)
  // Overtime would begin at or after the wrap here, and `pieces` would take that for a span over
  // midnight.
  if (regular >= spanMinutes(callTime, wrapTime)) return 0
  // From 14:00 to 02:00 with 10 regular hours and a 30 minute pause, overtime begins at minute
  // 1470, so at 00:30, and 1.5 hours of it are night.
  return overlap(pieces((call + regular) % 1440, wrap), piecesOf(window)) / 60
}

/** What a public holiday adds. Some agreements have other surcharges for its overtime, and for that at night. */
export function holidaySurchargeAmount(
  holidayHours: number,
  overtimeHours: number,
  nightHours: number,
  hourPrice: number,
  holidayPercent: number,
  { holidayOvertimePercent, holidayNightOvertimePercent }: Agreement,
  nightOvertime: number | null = null,
): number {
  // Night overtime can't exceed the night hours or the overtime; a null count sets no further
  // limit. Without a percentage of its own it stays with the other hours.
  const night = holidayNightOvertimePercent
    ? Math.max(0, Math.min(nightHours, overtimeHours, nightOvertime ?? Number.POSITIVE_INFINITY))
    : 0
  const day = holidayOvertimePercent ? Math.max(0, overtimeHours - night) : 0
  // 6000 is 60 minutes times 100 percent.
  const amountOf = (hours: number, percent?: number) =>
    (minutesOf(hours) * hourPrice * (percent || holidayPercent)) / 6000
  // With 12 holiday hours, 2 of them overtime and 1 of those at night, at a price of 30 and 100,
  // 150 and 200 percent, this is 300 + 45 + 60 = 405.
  return roundMoney(
    amountOf(Math.max(0, holidayHours - night - day)) +
      amountOf(day, holidayOvertimePercent) +
      amountOf(night, holidayNightOvertimePercent),
  )
}
