import { useMemo } from 'react'
import { readRateRules } from '@/data/time-tracking'
import type { Project } from '@/types'

/** The working conditions of a budget, with the price for a kilometer that its line Vehicles counts with. */
export function useCountedRules({ billingSettings, budget }: Project): unknown {
  const rateRules = billingSettings?.rateRules
  const { mode, ratePerKm } = budget?.transportCalc ?? {}
  const price = mode === 'km' ? ratePerKm : undefined
  // The same object until one of both changes: forms begin anew with another one.
  return useMemo(
    () => (price === undefined ? rateRules : { ...readRateRules(rateRules), mileageRate: price }),
    [rateRules, price],
  )
}
