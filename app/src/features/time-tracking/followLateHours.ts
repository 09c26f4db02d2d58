import { getRecord, isDownloaded, subscribeToChanges, updateRecord } from '@/core/records'
import { type TimeEntry, timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'

/** Hours that arrive for a deleted timesheet come from a device that knew nothing of its end: it comes back with them. */
export const followLateHours = (): (() => void) =>
  subscribeToChanges((changes, { received }) => {
    // A new device fetches the days of timesheets that were deleted long ago.
    if (!received || !isDownloaded()) return
    const days = changes.flatMap(({ key, after }) =>
      key === timeEntries.key && after ? [after as TimeEntry] : [],
    )
    // Who noted hours and then deleted the timesheet sends both at once.
    const isNews = (id: string) =>
      changes.some((change) => change.key === timesheetProjects.key && change.id === id)
    const late = new Set(
      days
        .map(({ timesheetProjectId }) => timesheetProjectId)
        .filter((id) => getRecord(timesheetProjects, id)?.deleted && !isNews(id)),
    )
    if (late.size) setTimeout(() => late.forEach(bringBack)) // once this news is taken in
  })

const bringBack = (id: string) =>
  void updateRecord(timesheetProjects, id, { deleted: false }, { isAutomatic: true })
