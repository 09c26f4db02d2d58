import { roundMoney } from '@common/money'
import { dayNumber, toDay } from '@common/wallTime'
import { useEffect, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useQuery } from '@/core/query'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { currencyOf, isComputed } from '@/data/time-tracking'
import { loadTimeCosts } from '@/data/time-tracking/services/loadTimeCosts'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'
import { weekOf } from '@/shared/utils/calendarDays'
import { type Timesheet, totalsOf } from '../useTimesheet'
import { applyReview, markHandedIn } from './weekReview'

/** Handing in the weeks of an engagement to the owner of its project, where that is somebody else. */
export function useHandIn(sheet: TimesheetProject, timesheet: Timesheet) {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  const projectId = sheet.linkedProjectId ?? undefined
  const { isShared, isOwner } = useProjectAccess(projectId)
  const canHandIn = !!user && !!projectId && isShared && !isOwner
  const [busyWeek, setBusyWeek] = useState<number | null>(null)
  const { data: weeks, refetch } = useQuery({
    queryKey: ['time-costs', 'own', user?.uid ?? ''],
    queryFn: async () => (await loadTimeCosts()).getOwnWeeks(),
    enabled: canHandIn,
  })
  useEffect(() => {
    for (const week of weeks ?? [])
      if (week.project_id === projectId) applyReview(sheet.id, week.week_start, week)
  }, [weeks, projectId, sheet.id])

  const handIn = async (monday: number) => {
    if (!projectId) return
    const entries = timesheet.ofSheet
      .filter(isComputed)
      .filter(({ date }) => weekOf(dayNumber(date)) === monday)
      .toSorted((a, b) => a.date.localeCompare(b.date))
    const totals = totalsOf(entries, sheet)
    setBusyWeek(monday)
    try {
      await (await loadTimeCosts()).submitWeek(
        projectId,
        toDay(monday),
        {
          crewName: sheet.crewMemberName || user?.fullName || user?.displayName || '',
          role: sheet.role ?? '',
          currency: currencyOf(sheet),
          days: totals.days,
          netHours: totals.hours,
          overtimeHours: totals.overtime,
          earnings: totals.all,
        },
        entries.map((entry) => ({
          date: entry.date,
          dayType: entry.dayType || 'SHOOT',
          callTime: entry.callTime ?? '',
          wrapTime: entry.wrapTime ?? '',
          breakMinutes: entry.breakMinutes,
          netHours: roundMoney(entry.netHours),
          overtimeHours: roundMoney(entry.overtimeHours),
          earnings: totalsOf([entry], sheet).all,
        })),
      )
      markHandedIn(sheet.id, monday)
      void refetch()
      showToast({ type: 'success', message: t('timeTracking.handIn.done', 'Week handed in') })
    } catch {
      // The service has logged it.
      const status = await loadTimeCosts()
        .then((service) => service.getSubmissionStatus(projectId, toDay(monday)))
        .catch(() => null)
      showToast({
        type: 'error',
        message:
          status?.status === 'approved'
            ? t(
                'timeTracking.handIn.approvedMeanwhile',
                'The version that you handed in before is approved. Ask the owner of the project to return it.',
              )
            : t(
                'timeTracking.handIn.failed',
                'The week was not handed in. Check your connection, and whether you are still part of the project.',
              ),
      })
    } finally {
      setBusyWeek(null)
    }
  }
  return { canHandIn, busyWeek, handIn }
}
