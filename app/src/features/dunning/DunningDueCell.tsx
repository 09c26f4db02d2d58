/*
 * Shows the state of the next letter as a badge, a dash or a number of days.
 */
import type { DunningRow } from '@/data/dunning'
import type { Translate } from '@/i18n'
import { Badge } from '@/shared/components'

type Due = Pick<DunningRow, 'isDue' | 'nextStageIndex' | 'nextStageName' | 'daysUntilDue'>

/** The letter that is due, or when the next one will be. */
export function DunningDueCell({ t, row }: { t: Translate; row: Due }) {
  const { isDue, nextStageIndex, nextStageName, daysUntilDue } = row
  if (isDue) return <Badge tone="warning">{nextStageName}</Badge>
  // Compared with null because 0 is a real value for both: stage 0 in 0 days reads "due in 0 d".
  if (nextStageIndex === null || daysUntilDue === null) return <span className="muted">—</span>
  return (
    <span className="secondary">
      {t('accounting.dunningWorklist.dueInDays', 'due in {n} d', { n: daysUntilDue })}
    </span>
  )
}
