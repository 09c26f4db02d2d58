import { roundMoney } from '@common/money'
import type { Agreement } from '@/data/records/customAgreements'
import type { OvertimeTier, TimesheetConditions } from '@/data/records/timesheetProjects'
import { readFigure } from '../rateRules'
import { pricesOf, type RateTerms } from './payRates'
import type { OvertimeRow } from './types'
import { minutesOf, payFor } from './wholeMinutes'

const endOf = ({ upToHours }: OvertimeTier) => readFigure(upToHours) ?? Number.POSITIVE_INFINITY

/** Whether overtime has surcharges at all. */
export const hasOvertimeSurcharge = ({ autoSurcharges, overtimeSurcharge }: TimesheetConditions): boolean =>
  autoSurcharges !== false && overtimeSurcharge !== false

/** The surcharges of the hours from one to another, band by band. */
export function tierRows(
  tiers: readonly OvertimeTier[],
  from: number,
  upTo: number,
  hourPrice: number,
): OvertimeRow[] {
  return tiers.flatMap((tier, index) => {
    const hours = Math.min(upTo, endOf(tier)) - Math.max(from, tier.afterHours)
    const surchargePercent = readFigure(tier.surchargePercent) ?? 0
    if (minutesOf(hours) <= 0) return []
    return [
      {
        tier: index + 1,
        hours: roundMoney(hours),
        surchargePercent,
        amount: payFor(hours, hourPrice, surchargePercent),
      },
    ]
  })
}

/** Hours of which the part above the start is raised to whole hours. */
export function raiseOvertime(hours: number, start: number): number {
  // Hours are minutes in fractions, whose last digits say nothing.
  return hours > start ? start + Math.ceil(Number((hours - start).toFixed(6))) : hours
}

/** The surcharges that a week of so many hours brings, or its hours after the first ones, such as those of a day. */
export function computeWeeklyOvertime(
  weekHours: number,
  agreement: Agreement,
  rate: RateTerms,
  conditions: TimesheetConditions = {},
  after = 0,
): OvertimeRow[] {
  const tiers = agreement.overtimeTiers?.weekly ?? []
  if (!hasOvertimeSurcharge(conditions) || !tiers.length || !(weekHours > 0)) return []
  const counted = conditions.roundOvertimeUp
    ? raiseOvertime(weekHours, Math.min(...tiers.map((tier) => tier.afterHours)))
    : weekHours
  const { hour } = pricesOf(rate, agreement, rate.hourlyRateOverride)
  return tierRows(tiers, after, counted, conditions.flatRate ? 0 : hour)
}

/** Says in English what is wrong with bands of overtime, for whoever writes an agreement. */
export function validateOvertimeTiers(tiers: readonly OvertimeTier[] | null | undefined): {
  valid: boolean
  errors: string[]
} {
  const sorted = (tiers ?? []).toSorted((a, b) => a.afterHours - b.afterHours)
  const errors = sorted.flatMap((tier, index) => {
    const { afterHours, upToHours, surchargePercent } = tier
    const number = index + 1
    const found: string[] = []
    if (afterHours >= endOf(tier))
      found.push(`Tier ${number}: afterHours (${afterHours}) must be less than upToHours (${upToHours})`)
    if (surchargePercent < 0) found.push(`Tier ${number}: surchargePercent cannot be negative`)
    const next = sorted[number]
    if (!next) return found
    if (endOf(tier) === Number.POSITIVE_INFINITY) {
      found.push(
        `Tier ${number} is unbounded (no upToHours) but is not the last tier — it overlaps tier ${number + 1}`,
      )
    } else if (endOf(tier) > next.afterHours) {
      found.push(
        `Tier ${number} and ${number + 1} overlap: tier ${number} ends at ${upToHours}h but tier ${number + 1} starts at ${next.afterHours}h`,
      )
    } else if (endOf(tier) < next.afterHours) {
      found.push(
        `Gap between tier ${number} and ${number + 1}: ${upToHours}h to ${next.afterHours}h is uncovered`,
      )
    }
    return found
  })
  return { valid: !errors.length, errors }
}
