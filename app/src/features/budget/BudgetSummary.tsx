/*
 * Draws the cards beside the plan: what is left of the budget, which lines went over it, and the
 * figure that the dashboard shows for the same project. The first card reads the live budget and
 * so follows typing, while the other two take the budget as a prop and are memoized. Pressing an
 * overspent line hands its key to the page, and the switch for day rates writes to the project.
 */
import { roundMoney } from '@common/money'
import { ChevronRight, OctagonAlert } from 'lucide-react'
import { memo } from 'react'
import { computeBudgetSectionTotal, getProjectBudget } from '@/data/budget'
import { findShootDay } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Scale, ToggleSwitch } from '@/shared/components'
import { useDayOfShoot } from '@/shared/hooks/projects/useDayOfShoot'
import { setBudget } from './budgetEdits'
import { useLiveBudget } from './LiveBudget'
import { ResultLine } from './ResultLine'
import type { Budget } from './useBudget'
import './BudgetSummary.css'

/** What is left, and how far the shoot has come. */
export function BudgetLeft() {
  const { t } = useTranslation()
  const budget = useLiveBudget()
  // Without a shoot day the card falls back to the share spent alone.
  const day = findShootDay(budget.project, useDayOfShoot([budget.project])(budget.project))
  const { budgetTotal, actualTotal, netResult } = budget.totals
  // Spending 8,400 of 12,000 gives 70, and overspending gives more than 100. Without a plan it is
  // 0, which avoids dividing by zero.
  const percent = budgetTotal > 0 ? Math.round((actualTotal / budgetTotal) * 100) : 0
  /** Nobody is over a budget that they don't have. */
  const isOver = netResult < 0 && budgetTotal > 0
  // From 10,000 on, the scale counts in thousands: 12,500 is drawn as 12.5 with the unit k. Value,
  // limit and end must be divided by the same unit. The end is the larger of plan and spending, so
  // an overspent bar still fits.
  const isLarge = budgetTotal >= 10_000
  const unit = isLarge ? 1000 : 1
  return (
    <div className="ui-card budget-left">
      <span className="caps">
        {isOver
          ? t('billing.overspent', 'Over budget')
          : netResult < 0
            ? t('billing.spent', 'Spent')
            : t('billing.left', 'Budget left')}
      </span>
      <div className={isOver ? 'huge err' : 'huge'}>
        {budget.format(Math.abs(netResult))} <small>{budget.currency}</small>
      </div>
      {budgetTotal > 0 && (
        <Scale
          value={actualTotal / unit}
          limit={budgetTotal / unit}
          max={Math.max(budgetTotal, actualTotal) / unit}
          unit={isLarge ? 'k' : ''}
        />
      )}
      <p>
        {budgetTotal > 0
          ? day
            ? t('billing.spentOnDay', '{percent}% spent on day {day} of {total}.', { percent, ...day })
            : t('billing.spentShare', '{percent}% spent.', { percent })
          : t('billing.nothingPlanned', 'Nothing is planned yet.')}
        {budgetTotal > 0 && ` ${t('billing.countsEntered', 'This counts what was entered as spent.')}`}
      </p>
    </div>
  )
}

interface OverspentProps {
  budget: Budget
  openKey: string | null
  onOpen: (key: string) => void
}

/** The lines that cost more than was planned, the worst first. */
export const Overspent = memo(function Overspent({
  budget: { totals, format, currency },
  openKey,
  onOpen,
}: OverspentProps) {
  const { t } = useTranslation()
  // The open line is left out, and so are lines without a plan. The order goes by the amount over,
  // not by the share: 1,300 spent of 1,000 comes before 300 of 100, being 300 over instead of 200.
  // At most five are shown.
  const lines = totals.sections
    .filter(({ key, budget, actual }) => key !== openKey && budget > 0 && actual > budget)
    .sort((a, b) => b.actual - b.budget - (a.actual - a.budget))
    .slice(0, 5)
  if (!lines.length) return null
  return (
    <div className="ui-card">
      <ul className="budget-overspent">
        {lines.map(({ key, label, budget, actual }) => (
          <li key={key}>
            <button type="button" onClick={() => onOpen(key)}>
              <OctagonAlert aria-hidden="true" />
              <span className="grow">
                {t('billing.over', '{line} is {amount} over', {
                  line: label,
                  amount: `${format(actual - budget)} ${currency}`,
                })}
              </span>
              <ChevronRight aria-hidden="true" />
            </button>
          </li>
        ))}
      </ul>
    </div>
  )
})

/** The other figure that goes by the name of this budget. */
export const DashboardFigure = memo(function DashboardFigure({
  budget: { project, totals, format, currency },
}: {
  budget: Budget
}) {
  const { t } = useTranslation()
  // Computed from the project by its own rule, so it can differ from the total of this page.
  const figure = roundMoney(getProjectBudget(project))
  // A budget without a model counts as not by rates, and the first press of the switch then sets
  // `rate`.
  const isByRates = project.budget?.model === 'rate'
  // The note on what is left out appears only if the sum over the sections is below the total
  // shown here.
  const isSmaller = roundMoney(computeBudgetSectionTotal(project.budget)) < totals.budgetTotal
  return (
    <div className="ui-card">
      <h3>{t('billing.dashboard.title', 'On the Production Dashboard')}</h3>
      <ResultLine label={t('billing.dashboard.budget', 'Project budget')}>
        {format(figure)} {currency}
      </ResultLine>
      {isSmaller && (
        <p className="muted">
          {t(
            'billing.dashboard.without',
            'Leaves out catering, vehicles, sub-rentals, insurance and other expenses.',
          )}
        </p>
      )}
      <ToggleSwitch
        label={t('billing.dashboard.rates', 'At least day rates × shooting days')}
        checked={isByRates}
        onChange={() => setBudget(project.id, { model: isByRates ? 'fixed' : 'rate' })}
      />
    </div>
  )
})
