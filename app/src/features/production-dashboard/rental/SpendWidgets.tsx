import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { formatDateSpan } from '@/shared/utils/dates'
import { HouseBars } from '../HouseBars'
import { useMoney } from '../useMoney'
import { Widget } from '../Widget'
import type { RentalFigures } from './useRentalFigures'

/** Cards of single days would make the list as long as the shoot. */
const shownCategories = 10

/** Where the money for rented gear goes, and what is still to come. */
export function SpendWidgets({ figures }: { figures: RentalFigures }) {
  const { t } = useTranslation()
  const { money } = useMoney()
  const { categories, ahead, onPaper } = figures
  const { topHouses, upcoming } = onPaper
  const others = categories.slice(shownCategories)
  const bars = categories.slice(0, shownCategories)
  if (others.length) {
    bars.push({
      name: t('productionDashboard.moreLines', '{count} more', { count: others.length }),
      spend: others.reduce((sum, { spend }) => sum + spend, 0),
    })
  }
  return (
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
          <HouseBars houses={bars} />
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
          <p className="muted">{t('analytics.noUpcoming', 'No rental period begins in the next 30 days.')}</p>
        )}
      </Widget>
    </>
  )
}
