import { groupBy } from '@common/groupBy'
import { dayNumber } from '@common/wallTime'
import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import type { MissingItem } from '@/data/checklists'
import type { Translate } from '@/i18n'
import { useMissingItems } from '@/shared/hooks/projects/useMissingItems'
import { toIsoDay } from '@/shared/utils/dates'
import { returnChecklistPath } from '@/shared/utils/returnChecklistPath'
import './ReturnFollowUp.css'

/** What did not come back, by the day on which the return was closed. */
export function useMissingReturns(): ReadonlyMap<number, readonly MissingItem[]> {
  const missing = useMissingItems()
  return useMemo(() => groupBy(missing, ({ finalizedAt }) => dayNumber(toIsoDay(finalizedAt))), [missing])
}

/** "2 missing" on a day of the calendar; it leads to the checklist of that return. */
export function ReturnFollowUp({ items, t }: { items?: readonly MissingItem[]; t: Translate }) {
  const navigate = useNavigate()
  const [first] = items ?? []
  if (!first) return null
  return (
    <button
      type="button"
      className="return-followup"
      onClick={(event) => {
        event.stopPropagation() // The day beneath would begin a new event.
        void navigate(returnChecklistPath(first.projectId))
      }}
    >
      {t('checklists.returnFollowup.calendar.marker', '{count} missing', { count: items?.length ?? 0 })}
    </button>
  )
}
