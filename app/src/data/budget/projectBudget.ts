import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { getCalendarExclusions, isTooLong, leavesOut } from '@/data/projects'
import type { ProjectBudget } from '@/data/records/project-sections/budget'
import type { Project, ProviderAssignment } from '@/types'
import { amountOf, isGiven, sumOf, sumOfKeys, sumOfValues } from './amounts'

/** The lines of the optional section Set Design. */
export const setDesignKeys = ['setConstruction', 'setDressing', 'setProps', 'setStrike'] as const

export const departmentKeys = ['dept_camera', 'dept_lighting', 'dept_grip', 'dept_audio'] as const

const rolledUpKeys = [
  ...departmentKeys,
  'crew',
  'consumables',
  'overtime',
  'prep',
  'cancellationFees',
  'travel',
  'hotel',
] as const

/** What rented gear costs: the sum of the houses, or the one amount of projects that name none. */
export const rentalTotal = (budget: ProjectBudget): number =>
  sumOfKeys(budget, 'rental_') || amountOf(budget.rental)

/** A budget's lines with its contingency and margin on top. */
export function withMargins(budget: ProjectBudget, lines: number): number {
  const reserve = amountOf(budget.contingency)
  const contingency = budget.contingencyMode === 'percent' ? (lines * reserve) / 100 : reserve
  return (lines + contingency) * (1 + amountOf(budget.profitMargin) / 100)
}

/** The dashboard's figure of one budget. Unlike the plan's total it leaves out catering, vehicles and sub-rentals. */
export function computeBudgetSectionTotal(budget: ProjectBudget | null | undefined): number {
  if (typeof budget !== 'object' || budget === null) return 0
  const { sectionsEnabled = {} } = budget
  const lines =
    rentalTotal(budget) +
    sumOf(rolledUpKeys.map((key) => budget[key])) +
    (sectionsEnabled.postProduction === true ? amountOf(budget.postProduction) : 0) +
    (sectionsEnabled.setDesign === true ? sumOf(setDesignKeys.map((key) => budget[key])) : 0) +
    sumOfValues(budget.surcharges) +
    sumOfKeys(budget, 'custom_')
  return withMargins(budget, lines)
}

/** The days of the budget, at least one. A day of two periods counts twice: then two units work. */
export function countBudgetShootDays(project: Partial<Project> | null | undefined): number {
  const isLeftOut = leavesOut(getCalendarExclusions(project))
  let count = 0
  for (const { start, end } of project?.shootSchedule?.shootingPeriods ?? []) {
    const first = dayNumber(start)
    const last = isTooLong(start, end) ? 0 : dayNumber(end || start)
    for (let day = first; day <= last; day++) {
      if (!isLeftOut(day)) count++
    }
  }
  return count || 1
}

/** What the production dashboard calls the budget of a project. */
export function getProjectBudget(project: Project | null | undefined): number {
  if (!project) return 0
  const rolledUp = computeBudgetSectionTotal(project.budget)
  if (project.budget?.model === 'rate') {
    const dayRates = sumOf((project.crew ?? []).map(({ dayRate }) => Math.max(0, amountOf(dayRate))))
    return Math.max(roundMoney(dayRates * countBudgetShootDays(project)), rolledUp)
  }
  if (rolledUp > 0) return rolledUp
  const older = [project.rentalBudget?.total, project.budget?.total, project.totals?.rateTotal].find(isGiven)
  return older === undefined ? rolledUp : amountOf(older)
}

/** Under which key the budget plans what a provider costs. Gear lists group providers differently. */
export function budgetProviderKey(assignment: Partial<ProviderAssignment> | null | undefined): string {
  if (!assignment) return 'unknown'
  const { type, rentalHouseIds, crewMemberId, _sharedFromUserId, _sourceLabel } = assignment
  if (type === 'rental') return `rental_${rentalHouseIds?.[0] || 'unknown'}`
  if (type === 'owned_user') return 'owned_user'
  if (type === 'owned_contact') return `contact_${crewMemberId || 'unknown'}`
  if (type === 'crewmember') return `crew_${crewMemberId || 'unknown'}`
  if (type === 'shared_connected_crew') return `shared_${_sharedFromUserId || _sourceLabel || 'unknown'}`
  return `provider_${type || 'unknown'}`
}
