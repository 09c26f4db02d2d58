import { roundMoney } from '@common/money'
import { computeBudgetSectionTotal } from '@/data/budget'
import type { Project } from '@/types'

/** What was typed in the budget, line by line as in the budget's figure. */
export const typedSpend = ({ billingActuals, budget }: Project): number =>
  roundMoney(computeBudgetSectionTotal({ ...billingActuals, sectionsEnabled: budget?.sectionsEnabled }))
