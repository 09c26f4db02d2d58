import { roundMoney } from '@common/money'
import { amountOf, getProjectBudget } from '@/data/budget'
import { listShootingDays } from '@/data/projects'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'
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
}

/** The figures of one project, and of the rentals of all that are given. */
export function buildDashboardSummary({
  project,
  projects = [],
  transactions = [],
  rentalHouses,
  actualSpend = 0,
}: SummarySources) {
  const counted = projects.length ? projects : project ? [project] : []
  const totalBudget = getProjectBudget(project)
  const subRentals = getSubRentalSummary(transactions)
  return {
    totalBudget,
    actualSpend: amountOf(actualSpend),
    remaining: roundMoney(totalBudget - amountOf(actualSpend)),
    totalShootDays: listShootingDays(project).length,
    totalCrew: (project?.crew?.length ?? 0) + (project?.temporaryCrew?.length ?? 0),
    locationsCount: (project?.productionHub?.shootLocations ?? []).filter(({ parentId }) => !parentId).length,
    totalSpend: computeRentalSpendOverview(counted, {}, rentalHouses).totalSpend,
    subRentalIncome: subRentals.totalIncome,
    subRentalOutstanding: subRentals.outstandingPayments,
    topHouses: getTopRentalHouses(counted, undefined, rentalHouses),
    upcoming: listUpcomingRentals(counted, undefined, undefined, rentalHouses),
  }
}

export type DashboardSummary = ReturnType<typeof buildDashboardSummary>
