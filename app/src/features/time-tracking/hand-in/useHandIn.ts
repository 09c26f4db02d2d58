import { toDay } from '@common/wallTime'
import { useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useQuery } from '@/core/query'
import { addRecord, getRecords, inOneStep } from '@/core/records'
import { actingUid } from '@/data/auth'
import { type TimeEntry, timeEntries } from '@/data/records/timeEntries'
import { timeEntryVersions } from '@/data/records/timeEntryVersions'
import { type HandedInWeek, type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { sheetNameAmong } from '@/data/time-tracking'
import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import type { ProjectTimesheet, TimeCostSyncService } from '@/data/time-tracking/services/timeCostSyncService'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'
import { isEqual } from '@/shared/utils/difference'
import { nowIso } from '@/shared/utils/plain'
import { entriesWithin } from '../entriesWithin'
import { fetchOwnWeeks, keepWeeks } from './ownWeeks'
import { sheetWeeksOf } from './sheetWeeks'

const daysOfWeek = (sheetId: string, monday: number): TimeEntry[] => {
  const ofSheet = getRecords(timeEntries).filter(({ timesheetProjectId }) => timesheetProjectId === sheetId)
  return entriesWithin(ofSheet, monday, monday + 7)
}

/** Keeps what was handed in beside the days, which may change afterwards. What is kept already isn't stored again. */
function keepVersions(days: readonly TimeEntry[]): void {
  const kept = getRecords(timeEntryVersions)
  const isKept = (entry: TimeEntry) =>
    kept.some(({ entryId, snapshotData }) => entryId === entry.id && isEqual(snapshotData, entry))
  inOneStep(() => {
    for (const entry of days) {
      if (isKept(entry)) continue
      addRecord(timeEntryVersions, {
        entryId: entry.id,
        snapshotData: entry,
        userId: actingUid(),
        versionCreatedAt: nowIso(),
      })
    }
  })
}

/** Handing in the weeks of an engagement to the owner of its project, where that is somebody else. */
export function useHandIn(sheet: TimesheetProject) {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  const projectId = sheet.linkedProjectId ?? undefined
  const { isShared, isOwner } = useProjectAccess(projectId)
  const canHandIn = !!user && !!projectId && isShared && !isOwner
  const [busyWeek, setBusyWeek] = useState<number | null>(null)
  useQuery({
    queryKey: ['time-costs', 'own', user?.uid ?? ''],
    queryFn: () => fetchOwnWeeks().then(() => true),
    enabled: canHandIn,
  })

  /** What the server answers is what this device shows; a refusal means that it has to look there first. */
  const ask = async (
    monday: number,
    request: (service: TimeCostSyncService) => Promise<readonly ProjectTimesheet[]>,
    failed: string,
  ): Promise<boolean> => {
    setBusyWeek(monday)
    try {
      keepWeeks(await request(await loadTimeCosts()))
      return true
    } catch {
      // The service has logged it.
      await fetchOwnWeeks().catch(() => {})
      showToast({ type: 'error', topic: 'hand-in', message: failed })
      return false
    } finally {
      setBusyWeek(null)
    }
  }

  const handIn = async (monday: number) => {
    if (!projectId) return
    const weeks = sheetWeeksOf(projectId, monday)
    if (!weeks.length) return
    // Another device may change them before the server answers.
    const handedIn = weeks.flatMap(({ timesheetId }) => daysOfWeek(timesheetId, monday))
    const isDone = await ask(
      monday,
      (service) => service.submitWeek(projectId, toDay(monday), weeks),
      t(
        'timeTracking.handIn.failed',
        'The week was not handed in. Check your connection, whether you are still part of the project, and what another device has handed in meanwhile.',
      ),
    )
    if (!isDone) return
    keepVersions(handedIn)
    const sheets = getRecords(timesheetProjects)
    const names = sheets
      .filter(({ id }) => weeks.some(({ timesheetId }) => timesheetId === id))
      .map((one) => sheetNameAmong(sheets, one, t))
    const message =
      names.length > 1
        ? t('timeTracking.handIn.doneTogether', 'Week handed in for {names}', { names: names.join(' + ') })
        : t('timeTracking.handIn.done', 'Week handed in')
    showToast({ type: 'success', topic: 'hand-in', message })
  }

  /** Opens a week that waits for its review; production hears of it first, so that nobody approves what changes now. */
  const takeBack = async (monday: number, { submissionId: id, version }: HandedInWeek) => {
    const isDone = await ask(
      monday,
      (service) => service.takeWeekBack({ id, version }),
      t(
        'timeTracking.handIn.notTakenBack',
        'The week was not taken back. Check your connection, and whether it was answered meanwhile.',
      ),
    )
    // Older versions kept nothing when a week was handed in.
    if (isDone) keepVersions(daysOfWeek(sheet.id, monday))
  }
  return { canHandIn, busyWeek, handIn, takeBack }
}
