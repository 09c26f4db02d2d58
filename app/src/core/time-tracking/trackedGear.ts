import { type GearUsage, type TimeEntry, timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { getRecords, inOneStep, updateRecords } from '../records'

const keyOf = ({ syncKey, kind, refId }: GearUsage) =>
  syncKey || `${kind === 'set' ? 'set' : 'gear'}:${refId}`

/** Changes the days behind a row that time tracking wrote into a project. Answers what `takeBack` undoes. */
function changeUsage(projectId: string, syncKey: string, change: (usage: GearUsage) => GearUsage | null) {
  const sheets = new Set(
    getRecords(timesheetProjects)
      .filter((sheet) => sheet.linkedProjectId === projectId)
      .map(({ id }) => id),
  )
  return inOneStep(() =>
    updateRecords(timeEntries, (entries) =>
      entries.map((entry): TimeEntry => {
        const { gearUsage, timesheetProjectId } = entry
        if (!sheets.has(timesheetProjectId) || !gearUsage?.some((usage) => keyOf(usage) === syncKey))
          return entry
        return {
          ...entry,
          gearUsage: gearUsage.flatMap((usage) =>
            keyOf(usage) === syncKey ? (change(usage) ?? []) : [usage],
          ),
        }
      }),
    ),
  )
}

export const renameTrackedGear = (projectId: string, syncKey: string, snapshotName: string) =>
  changeUsage(projectId, syncKey, (usage) => ({ ...usage, snapshotName }))

export const removeTrackedGear = (projectId: string, syncKey: string) =>
  changeUsage(projectId, syncKey, () => null)
