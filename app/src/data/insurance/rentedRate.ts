import type { Project } from '@/types'

type Settings = NonNullable<NonNullable<Project['settings']>['insuranceSettings']>

/**
 * The rate in percent by which rented gear is insured. The one for all projects is meant for costs: a percentage of a rental
 * is a fortune of a camera, so with an estimated value only the project's own counts.
 */
export const rentedRateOf = (rental: Settings['rental'], rateOfAll: number | null | undefined): number => {
  const { ratePercent, estimatedValue } = rental ?? {}
  return Math.max(0, Number(estimatedValue ? ratePercent : (ratePercent ?? rateOfAll)) || 0)
}
