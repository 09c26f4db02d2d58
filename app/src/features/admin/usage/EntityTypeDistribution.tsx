import type { Translate } from '@/i18n'
import type { RankedItem } from './LeaderboardList'
import './EntityTypeDistribution.css'

interface EntityTypeDistributionProps {
  items?: readonly RankedItem[]
  t: Translate
}

/** How many records of each kind there are, beside the most frequent one. */
export function EntityTypeDistribution({ items = [], t }: EntityTypeDistributionProps) {
  const highest = Math.max(...items.map(({ count }) => count))
  return (
    <section className="ui-card entity-distribution">
      {items.length ? (
        <>
          <h2>{t('admin.analytics.entityDistribution', 'Entity Type Distribution')}</h2>
          <ul>
            {items.map(({ label, count }) => (
              <li key={label}>
                <span className="clip" title={label}>
                  {label}
                </span>
                <span className="track" aria-hidden="true">
                  <i style={{ width: `${highest ? (count / highest) * 100 : 0}%` }} />
                </span>
                <b>{count}</b>
              </li>
            ))}
          </ul>
        </>
      ) : (
        <p>{t('admin.analytics.noDistribution', 'No entity data available.')}</p>
      )}
    </section>
  )
}
