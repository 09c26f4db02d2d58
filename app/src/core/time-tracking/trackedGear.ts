import type { Changes } from '@/data/changes'
import { type GearUsage, type TimeEntry, timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { getRecords, inOneStep, updateRecords } from '../records'
import { isWeekLocked } from './isWeekLocked'

const keyOf = ({ syncKey, kind, refId }: GearUsage) =>
  syncKey || `${kind === 'set' ? 'set' : 'gear'}:${refId}`

export interface TrackedGearEdit {
  /** The changes, which `takeBackDays` can undo. */
  changes: Changes
  /** Whether days that were handed in keep the gear as it was. */
  isKept: boolean
}

/** Changes the days behind a row that time tracking wrote into a project. */
function changeUsage(
  projectId: string,
  syncKey: string,
  change: (usage: GearUsage) => GearUsage | null,
): TrackedGearEdit {
  const sheets = new Set(
    getRecords(timesheetProjects)
      .filter((sheet) => sheet.linkedProjectId === projectId)
      .map(({ id }) => id),
  )
  let isKept = false
  const changes = inOneStep(() =>
    updateRecords(timeEntries, (entries) =>
      entries.map((entry): TimeEntry => {
        const { date, gearUsage, timesheetProjectId } = entry
        if (!sheets.has(timesheetProjectId) || !gearUsage?.some((usage) => keyOf(usage) === syncKey))
          return entry
        if (isWeekLocked(timesheetProjectId, date)) {
          isKept = true
          return entry
        }
        return {
          ...entry,
          gearUsage: gearUsage.flatMap((usage) =>
            keyOf(usage) === syncKey ? (change(usage) ?? []) : [usage],
          ),
        }
      }),
    ),
  )
  return { changes, isKept }
}

export const renameTrackedGear = (projectId: string, syncKey: string, snapshotName: string) =>
  changeUsage(projectId, syncKey, (usage) => ({ ...usage, snapshotName }))

export const removeTrackedGear = (projectId: string, syncKey: string) =>
  changeUsage(projectId, syncKey, () => null)
