import { FileSpreadsheet } from 'lucide-react'
import { useMemo } from 'react'
import { Link } from 'react-router'
import { useHiddenBudgets } from '@/core/collab'
import { useRentalHouses } from '@/core/rental-houses'
import {
  buildAnalyticsCsv,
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
import { Button, Select, StatCard, Table } from '@/shared/components'
import { useRentalsAsSold } from '@/shared/hooks/device/useRentalsOnQuotes'
import { foreignText, useSubrentalStats } from '@/shared/hooks/device/useSubrentalStats'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { getUserCurrency } from '@/shared/utils/currency'
import { formatDateSpan, toIsoDay } from '@/shared/utils/dates'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import type { Project } from '@/types'
import { HouseBars } from '../HouseBars'
import { useMoney } from '../useMoney'
import { Widget } from '../Widget'
import './RentalAnalytics.css'

/** Cards of single days would make the list as long as the shoot. */
const shownCategories = 10

const fileStem = () => `rental-analytics-${toIsoDay()}`

interface ChoiceProps {
  label: string
  /** The words for no choice. */
  all: string
  options: readonly string[]
  nameOf?: (option: string) => string
  value: string
  onChange: (value: string) => void
}

const Choice = ({ label, all, options, nameOf = (name) => name, value, onChange }: ChoiceProps) => (
  <Select
    aria-label={label}
    value={value}
    options={[
      { value: '', label: all },
      ...options.map((option) => ({ value: option, label: nameOf(option) })),
    ]}
    onChange={onChange}
  />
)

/** What rented gear costs over all productions, and what sub-rentals bring. */
export function RentalAnalytics({ projects: all }: { projects: readonly Project[] }) {
  const { t, tPlural, locale } = useTranslation()
  const { money, format, currency } = useMoney()
  const transactions = useRentalsAsSold()
  const rentalHouses = useRentalHouses()
  const hidden = useHiddenBudgets()
  const projects = useMemo(() => all.filter(({ id }) => !hidden.has(id)), [all, hidden])
  const isHidden = all.length > 0 && !projects.length
  const [year, setYear] = useSearchParamsState('year')
  const [house, setHouse] = useSearchParamsState('house')
  const [category, setCategory] = useSearchParamsState('category')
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
  const choice = [year, house, category && categoryDisplayName(t, category)].filter(Boolean).join(' · ')
  const foreign = {
    income: foreignText(stats, 'totalIncome'),
    open: foreignText(stats, 'outstanding'),
  }
  const figures = {
    foreign,
    choice,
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
  }
  const { overview, topHouses, upcoming, subRental } = figures
  const categories = getRentalSpendByCategory(chosen, rentalHouses, (name) => categoryDisplayName(t, name))
  const others = categories.slice(shownCategories)
  const ahead = useMemo(
    // A year that is over says nothing about the next months: these follow from the last ones, whichever is chosen.
    () => estimateRentalSpend(chooseRentals(projects, { house, category }, rentalHouses), rentalHouses),
    [projects, house, category, rentalHouses],
  )
  const agreed = earned.filter(
    ({ status, currency: code = 'EUR' }) => isAccepted(status) && code === getUserCurrency(),
  )
  const revenue = getNetRevenue(chosen, agreed, rentalHouses)
  const months = year
    ? monthsBetween(`${year}-01`, `${year}-12`).map(
        (month) =>
          revenue.byMonth.find((known) => known.month === month) ?? { month, spend: 0, income: 0, net: 0 },
      )
    : revenue.byMonth.slice(-12)
  const failed = t('common.exportFailed', 'Export failed. Please try again.')
  usePageExport({
    paper: isHidden
      ? null
      : {
          label: t('productionDashboard.rentalPdf', 'Export rental figures'),
          make: (exportPdf) =>
            exportPdf('rentalAnalytics', { currency, ...figures }, fileStem(), {
              failed,
              isBranded: true,
            }),
        },
  })
  const exportCsv = async () => {
    try {
      await exportFile(csvBlob(buildAnalyticsCsv(figures, locale)), `${fileStem()}.csv`)
    } catch (error) {
      reportError({ message: 'Analytics CSV export failed', error, source: 'RentalAnalyticsDashboard' })
      showToast({ type: 'error', message: failed })
    }
  }
  const nameOfMonth = (month: string) =>
    new Date(Number(month.slice(0, 4)), Number(month.slice(5)) - 1, 1).toLocaleDateString(locale, {
      month: 'short',
      year: 'numeric',
    })
  return (
    <div className="rental-analytics">
      <div className="tools">
        <p className="muted">
          {isHidden
            ? t(
                'analytics.hidden',
                'What rented gear costs is left out: you don’t see the budget of any project.',
              )
            : t(
                'analytics.source',
                'Counts the day rates that are agreed with rental houses, on the Budget tab of each project.',
              )}
        </p>
        {choices.years.length > 0 && (
          <>
            <Choice
              label={t('analytics.year', 'Year')}
              all={t('analytics.allYears', 'All years')}
              options={[...new Set([...(year ? [year] : []), ...choices.years])].sort().reverse()}
              value={year}
              onChange={setYear}
            />
            <Choice
              label={t('analytics.house', 'Rental house')}
              all={t('analytics.allHouses', 'All rental houses')}
              options={choices.houses}
              value={house}
              onChange={setHouse}
            />
            <Choice
              label={t('analytics.category', 'Category')}
              all={t('analytics.allCategories', 'All categories')}
              options={choices.categories}
              nameOf={(name) => categoryDisplayName(t, name)}
              value={category}
              onChange={setCategory}
            />
          </>
        )}
        {!isHidden && (
          <Button icon={FileSpreadsheet} onClick={() => void exportCsv()}>
            CSV
          </Button>
        )}
      </div>
      <div className="cards" data-tour="rental-figures">
        {!isHidden && (
          <>
            <StatCard
              label={t('productionDashboard.rentalSpend', 'Rental spend')}
              value={money(overview.totalSpend)}
              subtext={tPlural('productionDashboard.projects', overview.rentalCount, {
                one: '{count} project',
                other: '{count} projects',
              })}
            />
            <StatCard
              label={t('analytics.average', 'Per project')}
              value={money(overview.averageSpend)}
              subtext={tPlural(
                'analytics.duration',
                overview.averageDuration,
                { one: '{count} day on average', other: '{count} days on average' },
                { count: format(overview.averageDuration) },
              )}
            />
          </>
        )}
        {subRental && (
          <>
            <StatCard
              label={t('productionDashboard.income', 'Sub-rental income')}
              value={money(subRental.totalIncome)}
              subtext={[
                t('analytics.withoutVat', 'without VAT'),
                foreign.income,
                tPlural('analytics.active', subRental.activeRentals, {
                  one: '{count} running now',
                  other: '{count} running now',
                }),
              ]
                .filter(Boolean)
                .join(' · ')}
            />
            <StatCard
              label={t('productionDashboard.outstanding', 'Sub-rentals unpaid')}
              value={money(subRental.outstandingPayments)}
              subtext={foreign.open}
            />
            {!isHidden && (
              <StatCard
                label={t('analytics.net', 'Earned less spent')}
                value={money(revenue.netRevenue)}
                subtext={t('analytics.withoutVat', 'without VAT')}
              />
            )}
          </>
        )}
      </div>
      <div className="widgets">
        {!isHidden && (
          <>
            <Widget title={t('analytics.houses', 'Top rental houses')}>
              {topHouses.length ? (
                <HouseBars houses={topHouses} />
              ) : (
                <p className="muted">{t('analytics.noHouses', 'No rental house supplies gear yet.')}</p>
              )}
            </Widget>
            {categories.length > 0 && (
              <Widget title={t('analytics.byCategory', 'Costs by category')}>
                <HouseBars
                  houses={[
                    ...categories.slice(0, shownCategories),
                    ...(others.length
                      ? [
                          {
                            name: t('productionDashboard.moreLines', '{count} more', {
                              count: others.length,
                            }),
                            spend: others.reduce((sum, { spend }) => sum + spend, 0),
                          },
                        ]
                      : []),
                  ]}
                />
              </Widget>
            )}
            <Widget title={t('analytics.ahead', 'Next 90 days, estimated')}>
              {ahead ? (
                <>
                  <p className="estimate">
                    {[...new Set([ahead.low, ahead.high].map((sum) => money(Math.round(sum))))].join(' – ')}
                  </p>
                  <p className="muted">
                    {t(
                      'analytics.aheadHow',
                      'As much as the cheapest and the most expensive three months in a row of the last six, and at least what is agreed already: {agreed}.',
                      { agreed: money(Math.round(ahead.agreed)) },
                    )}
                  </p>
                </>
              ) : (
                <p className="muted">
                  {t('analytics.noAhead', 'Appears once you have rented gear in the last six months.')}
                </p>
              )}
            </Widget>
            <Widget title={t('analytics.upcoming', 'Next 30 days')}>
              {upcoming.length ? (
                <ul className="rows">
                  {upcoming.map(({ id, name, startDate, endDate, spend }) => (
                    <li key={id}>
                      <Link to={`/project/${id}?tab=budget`}>
                        <span className="grow">
                          <b>{name}</b>
                          <small className="muted">{formatDateSpan(startDate, endDate)}</small>
                        </span>
                        {money(spend)}
                      </Link>
                    </li>
                  ))}
                </ul>
              ) : (
                <p className="muted">
                  {t('analytics.noUpcoming', 'No rental period begins in the next 30 days.')}
                </p>
              )}
            </Widget>
          </>
        )}
        {months.length > 0 && (
          <Widget title={t('analytics.byMonth', 'By month')}>
            <Table
              label={t('analytics.byMonth', 'By month')}
              rows={months.map((month) => ({ ...month, id: month.month }))}
              columns={[
                {
                  id: 'month',
                  label: t('analytics.month', 'Month'),
                  render: ({ month }) => nameOfMonth(month),
                },
                ...(isHidden
                  ? []
                  : [
                      {
                        id: 'spend',
                        label: t('analytics.spend', 'Spent'),
                        isNumber: true,
                        render: ({ spend }: (typeof months)[number]) => format(spend),
                      },
                    ]),
                ...(isOfAll
                  ? [
                      {
                        id: 'income',
                        label: t('analytics.income', 'Earned'),
                        isNumber: true,
                        render: ({ income }: (typeof months)[number]) => format(income),
                      },
                    ]
                  : []),
                ...(isOfAll && !isHidden
                  ? [
                      {
                        id: 'net',
                        label: t('analytics.difference', 'Difference'),
                        isNumber: true,
                        render: ({ net }: (typeof months)[number]) => <b>{format(net)}</b>,
                      },
                    ]
                  : []),
              ]}
            />
          </Widget>
        )}
      </div>
    </div>
  )
}
