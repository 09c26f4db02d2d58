import { roundMoney } from '@common/money'
import { useMemo } from 'react'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { computeEntryEarnings, countsAsWorkDay } from '@/data/time-tracking'
import { getUserCurrency } from '@/shared/utils/currency'
import { useRecords } from '../records'
import { useComputedEntries } from './useComputedEntries'

/** What the user's own timesheets say of a project. */
export function useProjectTimeSummary(projectId: string) {
  const sheets = useRecords(timesheetProjects)
  const all = useComputedEntries()
  return useMemo(() => {
    const linkedProjects = sheets.filter((sheet) => !sheet.deleted && sheet.linkedProjectId === projectId)
    const bySheet = new Map(linkedProjects.map((sheet) => [sheet.id, sheet]))
    const entries = all.filter(({ timesheetProjectId }) => bySheet.has(timesheetProjectId))
    const sum = (figureOf: (entry: (typeof entries)[number]) => number | undefined) =>
      roundMoney(entries.reduce((total, entry) => total + (figureOf(entry) ?? 0), 0))
    return {
      totals: {
        workDays: entries.filter(({ dayType }) => countsAsWorkDay(dayType)).length,
        totalNetHours: sum(({ netHours }) => netHours),
        totalOvertimeHours: sum(({ overtimeHours }) => overtimeHours),
        totalEarnings: sum((entry) => {
          const sheet = bySheet.get(entry.timesheetProjectId)
          return sheet && computeEntryEarnings(entry, sheet)
        }),
        entryCount: entries.length,
        timesheetProjectCount: linkedProjects.length,
        currency: linkedProjects[0]?.rate?.currency || getUserCurrency(),
      },
      linkedProjects,
      hasData: linkedProjects.length > 0 && entries.length > 0,
    }
  }, [sheets, all, projectId])
}
