import type { Change, Changes } from '@/data/changes'
import { type TimeEntry, timeEntries } from '@/data/records/timeEntries'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { getRecords, takeBack } from '../records'
import { isWeekLocked } from './isWeekLocked'

const dayOf = ({ key, before, after }: Change) =>
  key === timeEntries.key ? ((after ?? before) as TimeEntry | undefined) : undefined

const isHandedIn = (change: Change): boolean => {
  const day = dayOf(change)
  return !!day && isWeekLocked(day.timesheetProjectId, day.date)
}

/** Whoever notes a deleted day anew writes the same record: the deleted one would replace it. */
const isNotedAnew = (change: Change): boolean => {
  const day = change.after ? undefined : dayOf(change)
  return (
    !!day &&
    getRecords(timeEntries).some(
      ({ timesheetProjectId, date, deleted }) =>
        !deleted && date === day.date && timesheetProjectId === day.timesheetProjectId,
    )
  )
}

/** Undoes changes of days. What was handed in or noted anew since then stays, and that is said. */
export function takeBackDays(changes: Changes): void {
  const open = changes.filter((change) => !isHandedIn(change))
  const rest = open.filter((change) => !isNotedAnew(change))
  if (rest.length) takeBack(rest)
  if (rest.length === changes.length) return
  showToast({
    topic: 'undo-kept',
    message:
      open.length < changes.length
        ? translate('gearSync.kept', 'Days that were handed in stay as they are')
        : translate('timeTracking.day.newer', 'This day was noted anew since then. The newer version stays.'),
  })
}
