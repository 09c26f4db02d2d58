import { useTranslation } from '@/i18n'
import { StatCard } from '@/shared/components'
import { useMoney } from '../useMoney'
import type { RentalFigures } from './useRentalFigures'

/** The sums of the page, as far as this person may see them. */
export function FigureCards({ figures }: { figures: RentalFigures }) {
  const { t, tPlural } = useTranslation()
  const { money, format } = useMoney()
  const { isHidden, netRevenue, onPaper } = figures
  const { overview, subRental, foreign } = onPaper
  return (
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
              value={money(netRevenue)}
              subtext={t('analytics.withoutVat', 'without VAT')}
            />
          )}
        </>
      )}
    </div>
  )
}
