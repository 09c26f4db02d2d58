import { roundMoney } from '@common/money'
import { amountOf, computeBudgetPlanTotal, getProjectBudget } from '@/data/budget'
import { listShootingDays } from '@/data/projects'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'
import type { ForeignIncome } from './analyticsCsv'
import type { HousesWithTerms } from './projectRental'
import {
  computeRentalSpendOverview,
  getSubRentalSummary,
  getTopRentalHouses,
  listUpcomingRentals,
} from './rentalAnalytics'

interface SummarySources {
  project?: Project | null
  projects?: readonly Project[]
  transactions?: readonly RentalTransaction[]
  rentalHouses?: HousesWithTerms | undefined
  actualSpend?: number
  /** The projects whose budget the reader may not see. */
  hiddenBudgets?: ReadonlySet<string>
  /** Somebody else has the project's books. */
  isOfOthers?: boolean
}

/** The figures of one project, and of the rentals of all that are given. */
export function buildDashboardSummary({
  project,
  projects = [],
  transactions = [],
  rentalHouses,
  actualSpend = 0,
  hiddenBudgets = new Set(),
  isOfOthers = false,
}: SummarySources) {
  const counted = projects.length ? projects : project ? [project] : []
  const priced = counted.filter(({ id }) => !hiddenBudgets.has(id))
  const totalBudget = getProjectBudget(project)
  const subRentals = getSubRentalSummary(transactions)
  return {
    seesBudget: !hiddenBudgets.has(project?.id ?? ''),
    /** How many projects the sums of rentals are made of. Without any, nothing is known of them. */
    pricedProjects: priced.length,
    totalBudget,
    /** Whether the Budget tab plans more than this budget counts, such as catering. */
    leavesOut: roundMoney(computeBudgetPlanTotal(project)) > totalBudget,
    actualSpend: amountOf(actualSpend),
    isOfOthers,
    remaining: roundMoney(totalBudget - amountOf(actualSpend)),
    totalShootDays: listShootingDays(project).length,
    totalCrew: (project?.crew?.length ?? 0) + (project?.temporaryCrew?.length ?? 0),
    locationsCount: (project?.productionHub?.shootLocations ?? []).filter(({ parentId }) => !parentId).length,
    totalSpend: computeRentalSpendOverview(priced, {}, rentalHouses).totalSpend,
    subRentalIncome: subRentals.totalIncome,
    subRentalOutstanding: subRentals.outstandingPayments,
    topHouses: getTopRentalHouses(priced, undefined, rentalHouses),
    upcoming: listUpcomingRentals(counted, undefined, undefined, rentalHouses),
  }
}

export type DashboardSummary = ReturnType<typeof buildDashboardSummary> & {
  subRentalForeign?: ForeignIncome
}
