import { classNames } from '@/shared/utils/classNames'
import './DiffBadge.css'

/** How much more or less there is than before. */
export function DiffBadge({ diff }: { diff: number }) {
  const look = diff > 0 ? 'tone-success' : diff < 0 ? 'tone-warning' : 'is-same'
  return (
    <span className={classNames('ui-diff', look)}>{diff === 0 ? '—' : diff > 0 ? `+${diff}` : diff}</span>
  )
}
