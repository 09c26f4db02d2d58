import { useMemo } from 'react'
import { useHiddenBudgets } from '@/core/collab'
import { useRentalHouses } from '@/core/rental-houses'
import {
  chooseRentals,
  computeRentalSpendOverview,
  estimateRentalSpend,
  getNetRevenue,
  getRentalSpendByCategory,
  getSubRentalSummary,
  getTopRentalHouses,
  listUpcomingRentals,
  monthsBetween,
  rentalChoicesOf,
} from '@/data/analytics'
import { categoryDisplayName } from '@/data/projects'
import { isAccepted } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useRentalsAsSold } from '@/shared/hooks/device/useRentalsOnQuotes'
import { foreignText, useSubrentalStats } from '@/shared/hooks/device/useSubrentalStats'
import { getUserCurrency } from '@/shared/utils/currency'
import type { Project } from '@/types'

/** What the page is narrowed to; empty for all. */
interface RentalChoice {
  year: string
  house: string
  category: string
}

export type RentalFigures = ReturnType<typeof useRentalFigures>

/** What rented gear costs, and what sub-rentals bring, of the productions whose budgets this person may see. */
export function useRentalFigures(all: readonly Project[], { year, house, category }: RentalChoice) {
  const { t } = useTranslation()
  const transactions = useRentalsAsSold()
  const rentalHouses = useRentalHouses()
  const hidden = useHiddenBudgets()
  const projects = useMemo(() => all.filter(({ id }) => !hidden.has(id)), [all, hidden])
  const choices = useMemo(() => rentalChoicesOf(projects, rentalHouses), [projects, rentalHouses])
  const chosen = useMemo(
    () => chooseRentals(projects, { year, house, category }, rentalHouses),
    [projects, year, house, category, rentalHouses],
  )
  // What others pay for own gear belongs to a year, but to no rental house.
  const isOfAll = !house && !category
  const earned = useMemo(
    () =>
      transactions.filter(
        ({ start_date, startDate, created_at }) =>
          isOfAll && (start_date || startDate || created_at || '').startsWith(year),
      ),
    [transactions, isOfAll, year],
  )
  const stats = useSubrentalStats(earned)
  const agreed = earned.filter(
    ({ status, currency = 'EUR' }) => isAccepted(status) && currency === getUserCurrency(),
  )
  const revenue = getNetRevenue(chosen, agreed, rentalHouses)
  const months = year
    ? monthsBetween(`${year}-01`, `${year}-12`).map(
        (month) =>
          revenue.byMonth.find((known) => known.month === month) ?? { month, spend: 0, income: 0, net: 0 },
      )
    : revenue.byMonth.slice(-12)
  const ahead = useMemo(
    // A year that is over says nothing about the next months: these follow from the last ones, whichever is chosen.
    () => estimateRentalSpend(chooseRentals(projects, { house, category }, rentalHouses), rentalHouses),
    [projects, house, category, rentalHouses],
  )
  const nameOf = (name: string) => categoryDisplayName(t, name)
  return {
    choices,
    isHidden: all.length > 0 && !projects.length,
    isOfAll,
    netRevenue: revenue.netRevenue,
    months,
    ahead,
    categories: getRentalSpendByCategory(chosen, rentalHouses, nameOf),
    /** What papers and tables show, too. */
    onPaper: {
      foreign: { income: foreignText(stats, 'totalIncome'), open: foreignText(stats, 'outstanding') },
      choice: [year, house, category && nameOf(category)].filter(Boolean).join(' · '),
      overview: computeRentalSpendOverview(chosen, {}, rentalHouses),
      topHouses: getTopRentalHouses(chosen, undefined, rentalHouses),
      upcoming: listUpcomingRentals(chosen, undefined, undefined, rentalHouses),
      subRental: isOfAll
        ? {
            ...getSubRentalSummary(earned),
            totalIncome: stats.totalIncome,
            activeRentals: stats.activeRentals,
            outstandingPayments: stats.outstanding,
          }
        : null,
    },
  }
}
