import { roundMoney } from '@common/money'
import { amountOf, computeBudgetSectionTotal, countsInPlan, sumOf } from '@/data/budget'
import type { Project } from '@/types'

/**
 * What was entered in the budget as spent. Of lines that the dashboard's budget leaves out, such as catering, it is what
 * goes beyond their own plan: money for which this budget has to stand in.
 */
export function typedSpend({ billingActuals = {}, budget = {} }: Project): number {
  const { sectionsEnabled } = budget
  const isLeftOut = (key: string) =>
    countsInPlan(budget, key) && !computeBudgetSectionTotal({ [key]: 1, sectionsEnabled })
  const unplanned = Object.entries(billingActuals)
    .filter(([key]) => isLeftOut(key))
    .map(([key, spent]) => Math.max(0, amountOf(spent) - amountOf(budget[key])))
  return roundMoney(computeBudgetSectionTotal({ ...billingActuals, sectionsEnabled }) + sumOf(unplanned))
}
