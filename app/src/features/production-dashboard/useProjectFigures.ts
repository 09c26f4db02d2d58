import { useMemo } from 'react'
import { useHiddenBudgets, useProjectAccess } from '@/core/collab'
import { useVatStatusOf } from '@/core/companies'
import { useProjectCosts } from '@/core/expenses'
import { useLoaded, useRecords } from '@/core/records'
import { useRentalHouses } from '@/core/rental-houses'
import { isOwnWork, useApprovedPay } from '@/core/time-tracking'
import {
  aggregateLabourByMonth,
  buildDashboardSummary,
  computeProjectActualSpend,
  spendUntilMonths,
} from '@/data/analytics'
import { customAgreements } from '@/data/records/customAgreements'
import { expenseCategories } from '@/data/records/expenseCategories'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { foreignText, useSubrentalStats } from '@/shared/hooks/device/useSubrentalStats'
import { useToday } from '@/shared/hooks/ui/useToday'
import { getUserCurrency } from '@/shared/utils/currency'
import type { Project } from '@/types'
import { typedSpend } from './typedSpend'
import { monthsAround } from './useProductions'

export function useProjectActualSpend(project: Project | undefined) {
  const spent = useProjectCosts(useLoaded(expenses), project?.id ?? '')
  const vatStatusOf = useVatStatusOf()
  const sources = {
    invoices: useLoaded(invoices),
    expenses: spent,
    expenseCategories: useRecords(expenseCategories),
    vatStatusOf,
    currency: getUserCurrency(),
  }
  const sheets = useRecords(timesheetProjects)
  const entries = useRecords(timeEntries)
  const agreements = useRecords(customAgreements)
  const uid = useAuthContext().auth.user?.uid
  const today = useToday()
  const approved = useApprovedPay(project?.id ?? '', { includePending: true })
  if (!project) return { ...computeProjectActualSpend(null, {}), months: [] }
  const { id } = project
  const labour = isOwnWork(project, uid)
    ? null
    : aggregateLabourByMonth(sheets, entries, [id], agreements, spent)
  const timeCostsByProject = { [id]: (labour?.totalEarnings ?? 0) + approved.total }
  const figures = computeProjectActualSpend(project, { ...sources, timeCostsByProject })
  return {
    ...figures,
    // Receipts come late, and nobody types what the books have: the higher sum is nearer to the truth.
    actualSpend: Math.max(figures.actualSpend, typedSpend(project)),
    months: spendUntilMonths(
      [project],
      sources,
      [...(labour?.byMonth ?? []), ...approved.byMonth].map((month) => ({ projectId: id, ...month })),
      monthsAround(today),
    ),
  }
}

/** All that the dashboard says of one project. */
export function useProjectFigures(project: Project | undefined, projects: readonly Project[]) {
  const transactions = useRecords(rentalTransactions)
  const rentalHouses = useRentalHouses()
  const spend = useProjectActualSpend(project)
  const { actualSpend } = spend
  const hiddenBudgets = useHiddenBudgets()
  const isOfOthers = !useProjectAccess(project?.id).isOwner
  const stats = useSubrentalStats(transactions)
  const sources = useMemo(
    () => ({ project, transactions, rentalHouses, actualSpend, hiddenBudgets, isOfOthers }),
    [project, transactions, rentalHouses, actualSpend, hiddenBudgets, isOfOthers],
  )
  const summary = useMemo(
    () => ({
      ...buildDashboardSummary({ ...sources, projects }),
      subRentalIncome: stats.totalIncome,
      subRentalOutstanding: stats.outstanding,
      subRentalForeign: {
        income: foreignText(stats, 'totalIncome'),
        open: foreignText(stats, 'outstanding'),
      },
    }),
    [sources, projects, stats],
  )
  return {
    summary,
    spend,
    transactions,
    /** Without what other productions rent: whoever gets the paper of one reads nothing of them. */
    summarizeAlone: () => buildDashboardSummary(sources),
  }
}

export type ProjectFigures = ReturnType<typeof useProjectFigures>
