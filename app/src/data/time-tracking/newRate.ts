import { dayNumber, toDay } from '@common/wallTime'
import type { EarlierRate, TimesheetProject } from '@/data/records/timesheetProjects'
import { isEqual } from '@/shared/utils/difference'
import { stableId } from '@/shared/utils/stableId'
import { type RateTerms, rateOn } from './calculator/payRates'

type Rated = Pick<TimesheetProject, 'rate' | 'conditions' | 'earlierRates'>

const latestTermsOf = ({ rate, conditions }: Rated): RateTerms => ({
  amount: rate?.amount || 0,
  type: rate?.type ?? 'daily',
  hourlyRateOverride: conditions?.hourlyRateOverride || null,
  coversHours: rate?.coversHours || null,
  longWeekAmount: rate?.longWeekAmount || null,
  longWeekHours: rate?.longWeekHours || null,
})

/** Whether days pay otherwise by what somebody has set now. */
export const hasOtherRate = (before: Rated, after: Rated): boolean =>
  !isEqual(latestTermsOf(before), latestTermsOf(after))

/** Since when the present rate holds; undefined where it has held for all days. */
export function rateHoldsSince({ earlierRates = [] }: Pick<Rated, 'earlierRates'>): string | undefined {
  const last = earlierRates
    .map(({ until }) => until)
    .sort()
    .at(-1)
  return last ? toDay(dayNumber(last) + 1) : undefined
}

/** What days before `from` go on being paid by, once the timesheet gets another rate. */
export function earlierRatesUntil(sheet: Rated & { id: string }, from: string): readonly EarlierRate[] {
  const until = toDay(dayNumber(from) - 1)
  // Two devices that raise from the same day write the same row.
  const id = stableId(`${sheet.id} rate until ${until}`)
  const before = (sheet.earlierRates ?? []).filter((rate) => rate.until < until)
  return [...before, { id, until, ...rateOn(sheet, until) }]
}
