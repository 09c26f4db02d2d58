import type { Translate } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { formatPercent } from '@/shared/utils/quantity'
import './PeriodDeltaBadge.css'

interface PeriodDeltaBadgeProps {
  current: number
  previous: number
  t: Translate
  /** Less is better, as with costs. */
  invert?: boolean
}

/** How much a figure has changed since the period before. */
export function PeriodDeltaBadge({ current, previous, t, invert = false }: PeriodDeltaBadgeProps) {
  // A percentage says nothing where the period before had no income or a loss.
  const change = previous > 0 ? Math.round(((current - previous) / previous) * 100) : 0
  if (!change) {
    return (
      <span className="period-delta">
        <span aria-hidden="true">—</span>
        <span className="sr-only">
          {t('accounting.overview.delta.noComparison', 'No change from the previous period')}
        </span>
      </span>
    )
  }
  const isUp = change > 0
  return (
    <span className={classNames('period-delta', isUp !== invert ? 'is-good' : 'is-bad')}>
      <span aria-hidden="true">
        {isUp ? '↑ +' : '↓ −'}
        {formatPercent(Math.abs(change))}
      </span>
      <span className="sr-only">
        {formatPercent(Math.abs(change))}{' '}
        {isUp ? t('accounting.overview.delta.up', 'up') : t('accounting.overview.delta.down', 'down')}{' '}
        {t('accounting.overview.delta.vsPrev', 'vs the previous period')}
      </span>
    </span>
  )
}
