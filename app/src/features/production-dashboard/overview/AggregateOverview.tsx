import type { DashboardSummary } from '@/data/analytics'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import { HouseBars } from '../HouseBars'
import { useMoney } from '../useMoney'
import { Widget } from '../Widget'
import './AggregateOverview.css'

/** What all productions together spend on rented gear, and earn with own gear. */
export function AggregateOverview({ summary }: { summary: DashboardSummary }) {
  const { t, tPlural } = useTranslation()
  const { money } = useMoney()
  const { pricedProjects } = summary
  return (
    <Widget
      title={t('dashboard.widgets.aggregateOverview', 'Aggregate Overview')}
      detail={
        pricedProjects > 0 &&
        tPlural('productionDashboard.projects', pricedProjects, {
          one: '{count} project',
          other: '{count} projects',
        })
      }
    >
      <Slate className="aggregate">
        {pricedProjects > 0 && (
          <SlateCell caption={t('productionDashboard.rentalSpend', 'Rental spend')}>
            {money(summary.totalSpend)}
          </SlateCell>
        )}
        <SlateCell
          caption={t('productionDashboard.income', 'Sub-rental income')}
          unit={summary.subRentalForeign?.income}
        >
          {money(summary.subRentalIncome)}
        </SlateCell>
        <SlateCell
          caption={t('productionDashboard.outstanding', 'Sub-rentals unpaid')}
          unit={summary.subRentalForeign?.open}
        >
          {money(summary.subRentalOutstanding)}
        </SlateCell>
      </Slate>
      {summary.topHouses.length > 0 && <HouseBars houses={summary.topHouses} />}
    </Widget>
  )
}
