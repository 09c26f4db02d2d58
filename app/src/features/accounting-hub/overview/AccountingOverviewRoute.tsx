/*
 * Shows the figures of a chosen period beside those of the period before, with a chart by month
 * and the costs by category. The period is read from the address by usePeriod, and PeriodSelect
 * writes it back there, which renders the page anew. From the period, the books and the bank lines
 * all figures are derived in memos; nothing is stored here. Receivables are the exception to the
 * period, as they are counted as of today.
 */
import { monthNumber } from '@common/wallTime'
import { useMemo } from 'react'
import { Link } from 'react-router'
import { useOwnLines } from '@/core/banking/useOwnLines'
import { useMoneyBooks } from '@/core/ledger'
import { useLoaded } from '@/core/records'
import {
  bankFlowsForRange,
  buildCategoryBreakdown,
  buildOverviewSummary,
  computeOpenReceivables,
  incomeByMonth,
  isWholeYear,
  type OverviewPeriod,
  previousPeriod,
  resolveOverviewPeriod,
} from '@/data/accounting/overview'
import { isSmallOn } from '@/data/companies'
import { bankTransactions } from '@/data/records/bankTransactions'
import { useTranslation } from '@/i18n'
import { PageHeader, SeoHead } from '@/shared/components'
import { MissingRates } from '@/shared/components/MissingRates'
import { useHasPage } from '@/shared/contexts/registries'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatSum } from '@/shared/utils/readAmount'
import { CostBars } from '../CostBars'
import { IncomeChart } from '../IncomeChart'
import { monthsUntil } from '../monthsUntil'
import { PeriodDeltaBadge } from '../PeriodDeltaBadge'
import { PeriodSelect } from '../PeriodSelect'
import './AccountingOverviewRoute.css'

/**
 * Passed as topN, so it limits how many categories are listed by name.
 */
const shownCosts = 8
/**
 * Upper bound on the months in the chart, however long the chosen period is.
 */
const mostMonths = 36

/** The period stands in the address, so that a view can be kept and passed on. */
function usePeriod(): [OverviewPeriod, (period: OverviewPeriod) => void] {
  const [preset, setPreset] = useSearchParamsState('period', 'this-year')
  const [from, setFrom] = useSearchParamsState('from')
  const [to, setTo] = useSearchParamsState('to')
  const today = useToday()
  // The date is rebuilt from the day's text, so the period keeps its identity until the address or
  // the day changes. The figures below depend on it and would otherwise be computed on every
  // render. Noon keeps the local date clear of midnight shifts.
  const period = useMemo(
    () => resolveOverviewPeriod({ preset, from, to }, new Date(`${today}T12:00:00`)),
    [preset, from, to, today],
  )
  return [
    period,
    (next) => {
      setPreset(next.preset)
      // Days are written only for "custom". A preset such as "this-year" gets null for both, as
      // its days are resolved from today's date, so a kept link moves along with the calendar.
      setFrom(next.preset === 'custom' ? next.from : null)
      setTo(next.preset === 'custom' ? next.to : null)
    },
  ]
}

/** What came in, what went out and what is left of it, beside the period before. */
export default function AccountingOverviewRoute() {
  const { t, tPlural, locale } = useTranslation()
  const [period, setPeriod] = usePeriod()
  const books = useMoneyBooks()
  const hasReports = useHasPage('/accounting/reports')
  // Bank lines are not part of the books used here, so they are loaded beside them and narrowed by
  // useOwnLines first.
  const bankLines = useOwnLines(useLoaded(bankTransactions))
  const figures = useMemo(() => {
    // Reads one range completely. It runs for the chosen period and for the one before, so both
    // sides of a comparison are computed in the same way.
    const read = (range: { from: string; to: string }) => {
      const { inflow, outflow, unmatchedCount } = bankFlowsForRange(bankLines, range)
      // The cash flow joins the summary under its own name, so that a tile can look it up like any
      // other figure. An inflow of 900 and an outflow of 1,200 give −300.
      return { ...buildOverviewSummary(range, books), cashFlow: inflow - outflow, unmatchedCount }
    }
    const { from, to } = period
    // Both end months count: from January to December 2025 the difference is 11, so 12 months are
    // shown. Five years would be 60 and are cut to 36. As monthsUntil counts back from the end,
    // the latest months are the ones kept. An end before the start gives zero or less, which
    // monthsUntil turns into an empty list.
    const count = Math.min(mostMonths, monthNumber(to) - monthNumber(from) + 1)
    return {
      now: read(period),
      before: read(previousPeriod(period)),
      months: incomeByMonth(monthsUntil(to.slice(0, 7), count), books),
    }
  }, [books, bankLines, period])
  // The labels are part of the result, so a change of language has to recompute it as well.
  const costs = useMemo(
    () =>
      buildCategoryBreakdown(period, books, {
        topN: shownCosts,
        locale,
        otherLabel: t('accountingHub.other', 'Other'),
        uncategorizedLabel: t('accountingHub.uncategorized', 'Without a category'),
        disposalsLabel: t('accountingHub.disposals', 'Sold or scrapped assets'),
      }),
    [books, period, locale, t],
  )
  const today = useToday()
  // Depends on the day and not on the period, so this tile stays the same when another period is
  // chosen, and it has no badge to compare with.
  const receivables = useMemo(() => computeOpenReceivables(books.invoices, today), [books, today])
  const { now, before } = figures
  const title = t('accounting.overview.title', 'Overview')
  const money = (amount: number) => formatSum(amount, locale)
  // Builds one card. The name picks the same figure from now and before, so value and badge cannot
  // drift apart. For expenses and the VAT position a rise counts as bad: costs going from 100 to
  // 120 show +20% in the bad style, while the same rise in income is good.
  const tile = (
    label: string,
    to: string,
    name: 'income' | 'expenses' | 'netProfit' | 'vatPosition' | 'cashFlow',
    note?: string | false,
  ) => (
    <Link className="ui-card" to={to}>
      <span className="caps">{label}</span>
      <span className="value">
        {money(now[name])} <small>€</small>
      </span>
      <span className="note">
        <PeriodDeltaBadge
          current={now[name]}
          previous={before[name]}
          t={t}
          invert={name === 'expenses' || name === 'vatPosition'}
        />{' '}
        {note}
      </span>
    </Link>
  )
  // The VAT tile is left out when the business is small on the last day of the period, and it
  // leads to the expenses when there is no reports page. The note on unmatched payments concerns
  // the chosen period only.
  return (
    <div className="accounting-overview">
      <SeoHead title={title} noindex />
      <PageHeader
        tour="accounting-overview"
        title={title}
        actions={<PeriodSelect period={period} onChange={setPeriod} />}
      />
      <MissingRates />
      <div className="figures">
        {tile(t('accountingHub.received', 'Income received'), '/accounting/invoices', 'income')}
        {tile(t('accountingHub.paid', 'Expenses paid'), '/accounting/expenses', 'expenses')}
        {tile(t('accountingHub.profit', 'Net profit'), '/accounting/profitability', 'netProfit')}
        {!isSmallOn(books, period.to) &&
          tile(
            t('accountingHub.vat', 'VAT collected less paid'),
            hasReports ? '/accounting/reports' : '/accounting/expenses',
            'vatPosition',
          )}
        <Link className="ui-card" to="/accounting/invoices">
          <span className="caps">{t('accountingHub.receivables', 'Open today')}</span>
          <span className="value">
            {money(receivables.openTotal)} <small>€</small>
          </span>
          <span className="note">
            {receivables.overdueTotal > 0 &&
              t('accountingHub.overdue', '{amount} € overdue', { amount: money(receivables.overdueTotal) })}
          </span>
        </Link>
        {tile(
          t('accountingHub.cashFlow', 'Net cash flow'),
          '/accounting/banking',
          'cashFlow',
          now.unmatchedCount > 0 &&
            tPlural('accountingHub.unmatched', now.unmatchedCount, {
              one: '{count} payment without a document',
              other: '{count} payments without a document',
            }),
        )}
      </div>
      <div className="charts">
        <section className="ui-card">
          <h2>{t('accountingHub.byMonth', 'Income and costs by month')}</h2>
          <IncomeChart months={figures.months} current={period.to.slice(0, 7)} />
        </section>
        <section className="ui-card">
          <h2>{t('accountingHub.byCategory', 'What money went for')}</h2>
          {costs.length ? (
            <CostBars groups={costs} />
          ) : (
            <p className="secondary">{t('accountingHub.noCosts', 'Nothing was spent in this period.')}</p>
          )}
        </section>
      </div>
      <p className="secondary">
        {!isWholeYear(period) &&
          t('accountingHub.working', 'This is a working view of the period, not a filing.')}{' '}
        {hasReports && (
          <Link to="/accounting/reports">{t('accountingHub.toReports', 'Exports for the tax office')}</Link>
        )}
      </p>
    </div>
  )
}
