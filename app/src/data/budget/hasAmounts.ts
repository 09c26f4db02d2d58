import type { Project } from '@/types'

/** Whether anybody has planned or noted what a project costs. */
export const hasAmounts = ({ budget = {}, billingActuals = {} }: Project): boolean =>
  [budget, billingActuals].some((amounts) => Object.values(amounts).some((amount) => Number(amount) > 0))
