import type { LeastRate } from '@/data/records/preference-sections/leastRates'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { nameKey } from '@/shared/utils/shape'

/** What agreements pay at least, each figure with its source. People write down their own until it stands here. */
export const publishedRates: readonly LeastRate[] = []

type Engagement = Pick<
  TimesheetProject,
  'agreementId' | 'country' | 'role' | 'payLevel' | 'rate' | 'startDate'
>

/** What a least rate is looked up by. Null where a timesheet doesn't say what somebody works as. */
export function leastRateKey(
  { agreementId = '', country = '', role, payLevel = '', rate, startDate }: Engagement,
  today: string,
): Omit<LeastRate, 'id' | 'amount' | 'source'> | null {
  if (!nameKey(role) && !payLevel) return null
  return {
    agreementId,
    country,
    role: role?.trim() ?? '',
    level: payLevel,
    type: rate?.type ?? 'daily',
    currency: rate?.currency ?? 'EUR',
    year: Number((startDate || today).slice(0, 4)),
  }
}

/** The newest figure that held by then. In an agreement with levels the level counts, else the role. */
export function findLeastRate(
  wanted: Omit<LeastRate, 'id' | 'amount' | 'source'>,
  own: readonly LeastRate[],
): LeastRate | undefined {
  const isMeant = (rate: LeastRate) =>
    rate.agreementId === wanted.agreementId &&
    rate.country === wanted.country &&
    rate.type === wanted.type &&
    rate.currency === wanted.currency &&
    rate.year <= wanted.year &&
    (wanted.level ? rate.level === wanted.level : !rate.level && nameKey(rate.role) === nameKey(wanted.role))
  // Own rates stand first: for the same year, a rate that somebody has entered counts before the published one.
  return [...own, ...publishedRates].filter(isMeant).sort((a, b) => b.year - a.year)[0]
}
