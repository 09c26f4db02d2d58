import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { getCategoryName } from '@/data/billing'
import { disposalsOf, isWithin, readCashEvents, type TaxBooks, type TaxEvent } from '../events'
import { deductibleOf } from '../tax/deductible'

interface Range {
  /** "YYYY-MM-DD", both included. */
  from: string
  to: string
}

const sumOf = (amounts: readonly number[]) => roundMoney(amounts.reduce((sum, amount) => sum + amount, 0))

/** What a cost takes from the profit, with its VAT. */
const costOf = (event: TaxEvent): number => roundMoney(deductibleOf(event) + event.vat)

/** What things were still worth that left the business, by their day. */
const lostValues = (books: TaxBooks, { from, to }: Range) =>
  disposalsOf(books).filter(({ restbuchwert, date }) => restbuchwert && date >= from && date <= to)

/** The value that counts as income, too, where the owner takes something out of the business. */
const takenValueOf = ({ reason, restbuchwert }: ReturnType<typeof disposalsOf>[number]) =>
  reason === 'withdrawn_private' ? restbuchwert : 0

/** Income and costs of some days, with their VAT: what came in and went out on them. */
export function buildOverviewSummary(range: Range, books: TaxBooks) {
  const events = readCashEvents(books).filter(isWithin(range))
  const [earned, spent] = (['income', 'cost'] as const).map((type) =>
    events.filter((event) => event.type === type),
  ) as [TaxEvent[], TaxEvent[]]
  const lost = lostValues(books, range)
  const income = sumOf([...earned.map(({ net, vat }) => net + vat), ...lost.map(takenValueOf)])
  const expenses = sumOf([...spent.map(costOf), ...lost.map((row) => row.restbuchwert)])
  return {
    income,
    expenses,
    currency: 'EUR',
    netProfit: roundMoney(income - expenses),
    /** Collected from customers, less what was paid to others. */
    vatPosition: sumOf([...earned.map(({ vat }) => vat), ...spent.map(({ vat }) => 0 - vat)]),
  }
}

/** Income and costs of each of these months. */
export function incomeByMonth(months: readonly string[], books: TaxBooks) {
  const byMonth = groupBy(readCashEvents(books), ({ day }) => day.slice(0, 7))
  const disposals = groupBy(disposalsOf(books), ({ date }) => date.slice(0, 7))
  return months.map((month) => {
    const events = byMonth.get(month) ?? []
    const lost = disposals.get(month) ?? []
    return {
      month,
      income: sumOf([
        ...events.map(({ type, net, vat }) => (type === 'income' ? net + vat : 0)),
        ...lost.map(takenValueOf),
      ]),
      expense: sumOf([
        ...events.map((event) => (event.type === 'cost' ? costOf(event) : 0)),
        ...lost.map(({ restbuchwert }) => restbuchwert),
      ]),
    }
  })
}

export interface CostGroup {
  id: string
  label: string
  amount: number
}

interface BreakdownOptions {
  /** How many categories are named, while others are summed up; without it each stands for itself. */
  topN?: number
  locale?: string
  otherLabel?: string
  uncategorizedLabel?: string
  disposalsLabel?: string
}

/** What money went for, the most first. */
export function buildCategoryBreakdown(
  range: Range,
  books: TaxBooks,
  {
    topN = Number.POSITIVE_INFINITY,
    locale = 'en',
    otherLabel = 'Other',
    uncategorizedLabel = 'Without a category',
    disposalsLabel = 'Disposals',
  }: BreakdownOptions = {},
): CostGroup[] {
  const costs = readCashEvents(books)
    .filter(isWithin(range))
    .filter(({ type }) => type === 'cost')
  const groups = [...groupBy(costs, ({ category }) => category?.id ?? '')].map(([id, events]): CostGroup => {
    const category = events[0]?.category
    const label = category ? getCategoryName(category, locale) : uncategorizedLabel
    return { id, label, amount: sumOf(events.map(costOf)) }
  })
  const lost = sumOf(lostValues(books, range).map(({ restbuchwert }) => restbuchwert))
  if (lost) groups.push({ id: 'disposals', label: disposalsLabel, amount: lost })
  const ranked = groups.filter(({ amount }) => amount).sort((one, other) => other.amount - one.amount)
  if (ranked.length <= topN) return ranked
  const others = sumOf(ranked.slice(topN).map(({ amount }) => amount))
  return [...ranked.slice(0, topN), { id: 'other', label: otherLabel, amount: others }]
}

/** Revenue and costs of a period for whoever runs the business. What was sold of its assets is no revenue of a kind. */
export function buildBwaStatement(
  range: Range,
  { assets: _, ...books }: TaxBooks,
  options?: BreakdownOptions,
) {
  const { income: revenue, currency } = buildOverviewSummary(range, books)
  const costGroups = buildCategoryBreakdown(range, books, options)
  const totalCost = sumOf(costGroups.map(({ amount }) => amount))
  const operatingResult = roundMoney(revenue - totalCost)
  const marginPct = revenue > 0 ? (operatingResult / revenue) * 100 : null
  return { revenue, costGroups, totalCost, operatingResult, marginPct, currency }
}

/** What came in within a calendar year, for the limits of small businesses. */
export function yearlyIncome(year: unknown, { assets: _, ...books }: TaxBooks): number {
  if (typeof year !== 'number' || !Number.isInteger(year)) return 0
  return buildOverviewSummary({ from: `${year}-01-01`, to: `${year}-12-31` }, books).income
}
