/*
 * Draws paired income and cost bars per month as an SVG, with the geometry taken from
 * buildIncomeExpenseChart. Bars and months are matched by index, so both must keep the same order.
 * The amounts appear as hover titles and, joined into one sentence, as the label that screen
 * readers get.
 */
import { buildIncomeExpenseChart } from '@/data/accounting/overview'
import { useTranslation } from '@/i18n'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { formatSum } from '@/shared/utils/readAmount'
import './IncomeChart.css'

interface IncomeChartProps {
  months: Parameters<typeof buildIncomeExpenseChart>[0]
  /** "YYYY-MM" */
  current: string
  height?: number
}

/** What came in and what went out, month by month. */
export function IncomeChart({ months, current, height = 200 }: IncomeChartProps) {
  const { t, locale } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  // The chart is drawn as wide as it is shown: scaled down, its words would be too small to read.
  const chart = buildIncomeExpenseChart(months, { height, width: isPhone ? 340 : 640 })
  // The middle of the month at local noon keeps the date inside its month in every time zone.
  // Names shrink as space runs out: seven months on a phone give single letters, while 36 months
  // on a wide screen give short names with a two-digit year, as month names alone would repeat.
  const nameOf = (month: string) =>
    new Date(`${month}-15T12:00:00`).toLocaleDateString(locale, {
      month: isPhone && months.length > 6 ? 'narrow' : 'short',
      ...(months.length > 12 && { year: '2-digit' }),
    })
  const income = t('accountingHub.income', 'Income')
  const costs = t('accountingHub.costs', 'Costs')
  return (
    <svg
      className="income-chart"
      viewBox={`0 0 ${chart.width} ${chart.height}`}
      role="img"
      aria-label={months
        .map(
          ({ month, income: earned, expense }) =>
            `${nameOf(month)}: ${income} ${formatSum(earned, locale)} €, ${costs} ${formatSum(expense, locale)} €`,
        )
        .join('; ')}
    >
      {chart.bars.map((bar, index) => (
        <g key={bar.month}>
          <rect className="in" {...bar.income}>
            <title>{`${income}: ${formatSum(months[index]?.income ?? 0, locale)} €`}</title>
          </rect>
          <rect className="out" {...bar.expense}>
            <title>{`${costs}: ${formatSum(months[index]?.expense ?? 0, locale)} €`}</title>
          </rect>
          <text className={bar.month === current ? 'is-now' : undefined} x={bar.x} y={chart.baseY + 17}>
            {nameOf(bar.month)}
          </text>
        </g>
      ))}
      <line x1="0" x2={chart.width} y1={chart.baseY} y2={chart.baseY} />
    </svg>
  )
}
