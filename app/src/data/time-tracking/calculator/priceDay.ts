/*
 * Turns the measured hours of one day into priced pay lines. payLinesOf first asks payOfOtherDay,
 * and where that gives null it starts with the base pay and adds overtime, surcharges and
 * penalties as lines of their own. The prices of the hour and the day come ready in the terms. The
 * week's overtime arrives as finished rows among the facts, while the day's own rows are computed
 * here. Nothing is kept between calls, and the inputs stay unchanged.
 */
import { roundMoney } from '@common/money'
import { dayNumber, weekdayOf } from '@common/wallTime'
import type { Agreement } from '@/data/records/customAgreements'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { OvertimeTier, TimesheetConditions } from '@/data/records/timesheetProjects'
import { isTravelDay } from '../dayTypes'
import { defaultRateRules, readFigure } from '../rateRules'
import type { DayHours } from './measureDay'
import { hasOvertimeSurcharge, tierRows } from './overtimeEngine'
import { applyDayRateTiers, findTravelRule, type Prices } from './payRates'
import { holidaySurchargeAmount } from './surchargeEngine'
import type { OvertimeRow, PayKind, PayLine } from './types'
import { payFor } from './wholeMinutes'

export interface DayFacts {
  hours: DayHours
  night: number
  nightOvertime: number
  isHoliday: boolean
  isSixthDay: boolean
  weeklyOvertime: readonly OvertimeRow[]
  hasMealPenalty: boolean
  hasShortRest: boolean
}

interface Terms {
  prices: Prices
  conditions: TimesheetConditions
  agreement: Agreement
}

/**
 * Without a percentage the line has no percent at all; a percentage of 0 is kept, so the two cases
 * stay apart.
 */
const priced = (kind: PayKind, hours: number, price: number, percent?: number): PayLine => ({
  kind,
  hours,
  price,
  ...(percent !== undefined && { percent }),
  amount: payFor(hours, price, percent),
})

const wholeDay = (kind: PayKind, price: number, percent?: number): PayLine => ({
  kind,
  price,
  ...(percent !== undefined && { percent }),
  amount: roundMoney((price * (percent ?? 100)) / 100),
})

/** What a day without work of its own pays; null for days of work. */
function payOfOtherDay(dayType: unknown, { hours }: DayFacts, terms: Terms): PayLine[] | null {
  // An empty list and null differ here: the empty list ends the pricing with no pay, while null
  // lets payLinesOf go on as for a day of work.
  const { prices, conditions } = terms
  if (isTravelDay(dayType)) {
    if (!hours.gross) return []
    // An empty list of rules is kept and doesn't bring back the defaults; then no rule is found
    // and the journey pays 100 percent.
    const rules = conditions.travelDayRules ?? defaultRateRules.travelDayRules
    const rule = findTravelRule(hours.gross, rules)
    return [
      {
        kind: 'travel',
        hours: hours.gross,
        price: prices.day,
        percent: rule?.dayRatePercent ?? 100,
        amount: applyDayRateTiers(hours.gross, prices.day, rules),
        upTo: readFigure(rule?.maxHours),
      },
    ]
  }
  if (dayType === 'OFF') return [wholeDay('off', prices.day, readFigure(conditions.offDayRatePercent) ?? 50)]
  if (dayType === 'AZV') return [wholeDay('azv', prices.day)]
  return ['SICK', 'VACATION', 'COMPENSATORY'].includes(String(dayType)) ? [] : null
}

function basePay({ net, cover }: DayHours, { prices, conditions }: Terms): PayLine {
  if (cover) return { ...wholeDay('dayRate', cover.pay), share: 'week' }
  if (prices.isPaidByDay) return wholeDay('dayRate', prices.day)
  // With a standard day of 10 hours, 12 net hours give 10 here and the other 2 come as overtime; 6
  // give 6, or 10 where the day is guaranteed.
  const hours = conditions.guaranteedDay ? prices.standardDay : Math.min(net, prices.standardDay)
  return priced('hours', hours, prices.plainHour)
}

/**
 * The bands of a day's overtime. Hours above what a weekly rate covers are overtime also on a short day: they have at
 * least the first surcharge.
 */
function dailyBands({ cover }: DayHours, { agreement }: Terms): readonly OvertimeTier[] {
  const bands = agreement.overtimeTiers?.daily ?? []
  if (!cover) return bands
  // If the first band starts after 10 hours but the weekly rate covers just 6 of this day, the
  // band starts at 6. Later bands keep their limits.
  return bands.map((band, index) =>
    index ? band : { ...band, afterHours: Math.min(band.afterHours, cover.hours) },
  )
}

/** The surcharges of overtime, each with the hours of its band. */
const tierLines = (
  kind: 'dailyTier' | 'weeklyTier',
  rows: readonly OvertimeRow[],
  bands: readonly OvertimeTier[],
  { prices, conditions }: Terms,
): PayLine[] =>
  rows.map(({ tier, hours, surchargePercent, amount }) => {
    // Tiers count from 1 and keep their number when an empty band is left out, so the bands must
    // be in the same order as those from which the rows were computed.
    const band = bands[tier - 1]
    const price = conditions.flatRate ? 0 : prices.hour
    return {
      kind,
      hours,
      price,
      percent: surchargePercent,
      amount,
      from: band?.afterHours,
      upTo: band?.upToHours,
    }
  })

/** The one surcharge of a day: of Saturday, Sunday, sixth day and public holiday only the highest is paid. */
function surchargeOfTheDay(
  date: string,
  facts: DayFacts,
  { prices, conditions, agreement }: Terms,
): PayLine[] {
  const { net, overtime } = facts.hours
  const weekday = weekdayOf(dayNumber(date))
  const percentOf = (percent: unknown, isPaid: boolean) => (isPaid && readFigure(percent)) || 0
  const lines = [
    priced(
      'sunday',
      net,
      prices.hour,
      percentOf(agreement.sundaySurchargePercent, weekday === 0 && conditions.sundaySurcharge !== false),
    ),
    priced('sixthDay', net, prices.hour, percentOf(agreement.sixthDaySurchargePercent, facts.isSixthDay)),
    priced(
      'saturday',
      net,
      prices.hour,
      percentOf(agreement.saturdaySurchargePercent, weekday === 6 && conditions.saturdaySurcharge !== false),
    ),
  ]
  if (facts.isHoliday && conditions.holidaySurcharge !== false) {
    const percent = readFigure(agreement.holidaySurchargePercent) ?? 0
    const amount = holidaySurchargeAmount(
      net,
      overtime,
      facts.night,
      prices.hour,
      percent,
      agreement,
      facts.nightOvertime,
    )
    lines.unshift({ kind: 'holiday', hours: net, price: prices.hour, percent, amount })
  }
  // On equal amounts the earlier line stays, as only a greater one replaces it. That is why the
  // holiday is put in front: it wins a tie with Sunday.
  const highest = lines.reduce((best, line) => (line.amount > best.amount ? line : best))
  return highest.amount > 0 ? [highest] : []
}

function nightLines({ night, nightOvertime }: DayFacts, { prices, agreement }: Terms): PayLine[] {
  const bands = agreement.nightOvertimeTiers ?? []
  // Without bands for night overtime all night hours get the plain surcharge. With them, 5 night
  // hours of which 2 are overtime give 3 plain ones and 2 for the bands.
  const late = bands.length ? nightOvertime : 0
  const percent = readFigure(agreement.nightSurchargePercent) ?? 0
  const plain = night > late && percent ? [priced('night', night - late, prices.hour, percent)] : []
  // These bands count from the first hour of night overtime, not from the start of the working
  // day.
  const overtime = tierRows(bands, 0, late, prices.hour).map((row) => ({
    kind: 'nightOvertime' as const,
    hours: row.hours,
    price: prices.hour,
    percent: row.surchargePercent,
    amount: row.amount,
  }))
  return [...plain, ...overtime]
}

/** The surcharges of one day's own overtime. */
export function dailyOvertimeRows(hours: DayHours, terms: Terms): OvertimeRow[] {
  const { overtime, net, cover } = hours
  const { prices, conditions } = terms
  if (!overtime || !hasOvertimeSurcharge(conditions)) return []
  const price = conditions.flatRate ? 0 : prices.hour
  // The upper end is built from the overtime, not from net, because overtime may have been rounded
  // up or capped: 12.5 net hours raised to 3 of overtime end at 13, after a standard day of 10.
  // Under a weekly rate the hours run from the covered ones to net.
  const [from, upTo] = cover ? [cover.hours, net] : [0, prices.standardDay + overtime]
  return tierRows(dailyBands(hours, terms), from, upTo, price)
}

/** Everything that a day pays, line by line, in the order in which people read it. */
export function payLinesOf(entry: TimeEntry, facts: DayFacts, terms: Terms): PayLine[] {
  const other = payOfOtherDay(entry.dayType, facts, terms)
  if (other) return other
  const { hours } = facts
  // This comes before the base pay, so a day without times pays nothing, even with a day rate or a
  // guaranteed day.
  if (!hours.gross) return []
  const { prices, conditions } = terms
  const lines = [basePay(hours, terms)]
  if (!conditions.flatRate) {
    if (hours.overtime) {
      const from = hours.cover?.hours ?? prices.standardDay
      // This pays the overtime hours at their bare price; the tier lines below add just the
      // surcharge on the same hours.
      lines.push({ ...priced('overtime', hours.overtime, prices.hour), from })
    }
    if (hours.beyondCap) lines.push(priced('beyondCap', hours.beyondCap, prices.hour))
  }
  lines.push(...tierLines('dailyTier', dailyOvertimeRows(hours, terms), dailyBands(hours, terms), terms))
  const weeklyBands = terms.agreement.overtimeTiers?.weekly ?? []
  lines.push(...tierLines('weeklyTier', facts.weeklyOvertime, weeklyBands, terms))
  // A setting that is missing counts as switched on; only an explicit false turns these surcharges
  // off.
  if (conditions.autoSurcharges !== false) {
    lines.push(...surchargeOfTheDay(entry.date, facts, terms))
    if (conditions.nightSurcharge !== false) lines.push(...nightLines(facts, terms))
  }
  // The penalty is the price of one hour, whatever the length of the day, and a flat rate doesn't
  // remove it.
  if (facts.hasMealPenalty) lines.push(wholeDay('mealPenalty', prices.hour))
  const shortRest = readFigure(conditions.turnaroundPenaltyCost) ?? 0
  if (facts.hasShortRest && shortRest) lines.push(wholeDay('shortRest', shortRest))
  return lines
}
