import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { type DashboardSummary, type SpendLimits, whatSpendCounts } from '@/data/analytics'
import { findShootDay, stripOf, summaryOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { ScheduleStrip, Slate, SlateCell } from '@/shared/components'
import { useDayOfShoot } from '@/shared/hooks/projects/useDayOfShoot'
import { formatDate } from '@/shared/utils/dates'
import type { Project } from '@/types'
import { useMoney } from '../useMoney'
import { BudgetFigure } from './BudgetFigure'
import './KpiCards.css'

interface KpiCardsProps {
  project: Project
  summary: DashboardSummary
  limits: SpendLimits
}

/** The figures that people ask for first. Each leads to the tab of the project that has its details. */
export function KpiCards({ project, summary, limits }: KpiCardsProps) {
  const { t } = useTranslation()
  const { money } = useMoney()
  const today = useDayOfShoot([project])(project)
  const { seesBudget, totalBudget, actualSpend, totalShootDays, totalCrew, locationsCount } = summary
  const { shootingDays, itemCount } = summaryOf(project)
  const day = findShootDay(project, today)
  const shot = shootingDays.filter((one) => one < today).length
  const wrap = shootingDays.at(-1)
  const to = (tab: string, caption: ReactNode) => (
    <Link to={`/project/${project.id}?tab=${tab}`}>{caption}</Link>
  )
  return (
    <div className="kpi-cards">
      {seesBudget && (
        <section className="ui-card wide">
          {/* Not what the Budget tab calls "Budget left": this budget leaves out some of its lines. */}
          <span className="caps">{to('budget', t('billing.dashboard.budget', 'Project budget'))}</span>
          <BudgetFigure budget={totalBudget} spent={actualSpend} limits={limits} />
          <p className="secondary">
            {totalBudget > 0
              ? t('billing.overText', '{spent} of {planned} spent.', {
                  spent: money(actualSpend),
                  planned: money(totalBudget),
                })
              : t('billing.nothingPlanned', 'Nothing is planned yet.')}
          </p>
          <p className="muted">
            {totalBudget > 0 && `${whatSpendCounts(t, summary.isOfOthers)} `}
            {summary.leavesOut &&
              t(
                'billing.dashboard.without',
                'Leaves out catering, vehicles, sub-rentals, insurance and other expenses.',
              )}
          </p>
        </section>
      )}
      <section className="ui-card">
        <span className="caps">{to('calendar', t('productionDashboard.shootDay', 'Shoot day'))}</span>
        <p className="figure">
          {day?.day ?? shot}{' '}
          <small>{t('productionDashboard.of', 'of {total}', { total: totalShootDays })}</small>
        </p>
        <div className="strip">
          <ScheduleStrip {...stripOf(summaryOf(project), today)} />
        </div>
        <p className="secondary">
          {wrap
            ? t('productionDashboard.wrap', 'Last day {date}', { date: formatDate(wrap) })
            : t('productionDashboard.noDays', 'No shooting days yet.')}
        </p>
      </section>
      <section className="ui-card all">
        <Slate>
          <SlateCell caption={to('crew', t('productionDashboard.crew', 'Crew'))}>{totalCrew}</SlateCell>
          <SlateCell caption={to('gear-list', t('dashboard.facts.items', 'Items'))}>{itemCount}</SlateCell>
          <SlateCell caption={to('general', t('productionDashboard.locations', 'Locations'))}>
            {locationsCount}
          </SlateCell>
        </Slate>
      </section>
    </div>
  )
}
