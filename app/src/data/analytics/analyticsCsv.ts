import { spreadsheetForm } from '@/shared/utils/io/buildCsv'
import { csvEscapeCell } from '@/shared/utils/security/csvEscape'
import type {
  computeRentalSpendOverview,
  getSubRentalSummary,
  HouseSpend,
  UpcomingRental,
} from './rentalAnalytics'

export interface AnalyticsFigures {
  /** Which rentals count; empty for all. */
  choice?: string
  overview?: Partial<ReturnType<typeof computeRentalSpendOverview>>
  topHouses?: readonly HouseSpend[]
  upcoming?: readonly Pick<UpcomingRental, 'name' | 'startDate' | 'spend'>[]
  /** Null where only the costs of some rentals are shown. */
  subRental?: Partial<ReturnType<typeof getSubRentalSummary>> | null
  /** What sub-rentals bring in other currencies: "714.00 CHF". */
  foreign?: ForeignIncome
}

export interface ForeignIncome {
  income?: string | undefined
  open?: string | undefined
}

export function buildAnalyticsCsv(
  { overview = {}, topHouses = [], upcoming = [], subRental = {}, choice = '' }: AnalyticsFigures,
  locale?: string,
): string {
  const { separator, figure } = spreadsheetForm(locale)
  const rows: (string | number)[][] = [
    ['Metric', 'Value'],
    ...(choice ? [['Choice', choice]] : []),
    ['Total Spend', overview.totalSpend ?? 0],
    ['Rental Count', overview.rentalCount ?? 0],
    ['Average Spend', overview.averageSpend ?? 0],
    ...(subRental
      ? [
          ['Active Rentals', subRental.activeRentals ?? 0],
          ['Outstanding Payments', subRental.outstandingPayments ?? 0],
        ]
      : []),
    [],
    ['Top Rental Houses'],
    ['House', 'Spend', 'Count'],
    ...topHouses.map(({ name, spend, count }) => [name, spend, count]),
    [],
    ['Upcoming Rentals (30 days)'],
    ['Project', 'Start Date', 'Spend'],
    ...upcoming.map(({ name, startDate, spend }) => [name, startDate, spend]),
  ]
  const textOf = (cell: string | number) => (typeof cell === 'number' ? figure(cell) : cell)
  return rows
    .map((row) => row.map((cell) => csvEscapeCell(textOf(cell), { separator })).join(separator))
    .join('\n')
}
