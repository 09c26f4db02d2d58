import type { ProjectBudget } from '@/data/records/project-sections/budget'
import type { Project } from '@/types'
import { amountOf, sumOfKeys, sumOfValues } from './amounts'
import { setDesignKeys, withMargins } from './projectBudget'

/** What says how amounts count, and is none itself. */
const settings: ReadonlySet<string> = new Set([
  'model',
  'contingency',
  'contingencyMode',
  'profitMargin',
  'overtimeMode',
  'overtimePercent',
  'sectionsEnabled',
  'cateringCalc',
  'transportCalc',
  'customLines',
  'total',
])

const setDesign: ReadonlySet<string> = new Set(setDesignKeys)

/** Whether the amount under this key is part of the plan, as the budget's switches stand. */
export function countsInPlan(budget: ProjectBudget, key: string): boolean {
  if (settings.has(key)) return false
  if (key === 'overtime') return budget.overtimeMode !== 'percent' && budget.overtimeMode !== 'timeTracking'
  if (key === 'postProduction') return budget.sectionsEnabled?.postProduction === true
  if (key === 'rental') return sumOfKeys(budget, 'rental_') === 0
  return !setDesign.has(key) || budget.sectionsEnabled?.setDesign === true
}

/** What is set aside for overtime as a share of the crew's cost. */
export const overtimeProvision = (budget: ProjectBudget): number =>
  budget.overtimeMode === 'percent' ? (amountOf(budget.crew) * amountOf(budget.overtimePercent)) / 100 : 0

export function planLines(budget: ProjectBudget): number {
  let sum = overtimeProvision(budget)
  for (const [key, value] of Object.entries(budget)) {
    if (key === 'surcharges') sum += sumOfValues(value)
    else if (countsInPlan(budget, key)) sum += amountOf(value)
  }
  return sum
}

/** The whole plan, as the Budget tab shows it. */
export function computeBudgetPlanTotal(project: Pick<Project, 'budget'> | null | undefined): number {
  const budget = project?.budget ?? {}
  return withMargins(budget, planLines(budget))
}
