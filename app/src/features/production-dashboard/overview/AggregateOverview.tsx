import type { DashboardSummary } from '@/data/analytics'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import { HouseBars } from '../HouseBars'
import { useMoney } from '../useMoney'
import { Widget } from '../Widget'
import './AggregateOverview.css'

/** What all productions together spend on rented gear, and earn with own gear. */
export function AggregateOverview({ summary, count }: { summary: DashboardSummary; count: number }) {
  const { t, tPlural } = useTranslation()
  const { money } = useMoney()
  return (
    <Widget
      title={t('dashboard.widgets.aggregateOverview', 'Aggregate Overview')}
      detail={tPlural('productionDashboard.projects', count, {
        one: '{count} project',
        other: '{count} projects',
      })}
    >
      <Slate className="aggregate">
        <SlateCell caption={t('productionDashboard.rentalSpend', 'Rental spend')}>
          {money(summary.totalSpend)}
        </SlateCell>
        <SlateCell caption={t('productionDashboard.income', 'Sub-rental income')}>
          {money(summary.subRentalIncome)}
        </SlateCell>
        <SlateCell caption={t('productionDashboard.outstanding', 'Outstanding')}>
          {money(summary.subRentalOutstanding)}
        </SlateCell>
      </Slate>
      {summary.topHouses.length > 0 && <HouseBars houses={summary.topHouses} />}
    </Widget>
  )
}
