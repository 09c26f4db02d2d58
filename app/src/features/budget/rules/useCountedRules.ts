import { useMemo } from 'react'
import { readRateRules } from '@/data/time-tracking'
import type { Project } from '@/types'

/** The working conditions of a budget, with the price for a kilometer of its line Vehicles, once that has one. */
export function useCountedRules({ billingSettings, budget }: Project): unknown {
  const rateRules = billingSettings?.rateRules
  const price = budget?.transportCalc?.ratePerKm
  // The rules stay the same object until they change: forms begin anew with another one.
  return useMemo(
    () => (price === undefined ? rateRules : { ...readRateRules(rateRules), mileageRate: price }),
    [rateRules, price],
  )
}
