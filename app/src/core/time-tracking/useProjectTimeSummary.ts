import { roundMoney } from '@common/money'
import { useMemo } from 'react'
import { labourOf } from '@/data/budget'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { countsAsWorkDay, currencyOf, extraLinesOf, isComputed } from '@/data/time-tracking'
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
    const currency = linkedProjects[0] ? currencyOf(linkedProjects[0]) : getUserCurrency()
    type Entry = (typeof entries)[number]
    const sum = (figureOf: (entry: Entry) => number | undefined) =>
      roundMoney(entries.reduce((total, entry) => total + (figureOf(entry) ?? 0), 0))
    const sumOfMoney = (amountOf: (entry: Entry, sheet: TimesheetProject) => number) =>
      sum((entry) => {
        const sheet = bySheet.get(entry.timesheetProjectId)
        // Another currency can't be added up.
        return sheet && currencyOf(sheet) === currency ? amountOf(entry, sheet) : 0
      })
    const labour = labourOf(
      entries.filter(isComputed).filter(({ timesheetProjectId }) => {
        const sheet = bySheet.get(timesheetProjectId)
        return sheet && currencyOf(sheet) === currency
      }),
    )
    return {
      /** What of the pay came on top of the day rates. */
      surcharges: { ...labour.surcharges, overtime: labour.overtime },
      totals: {
        workDays: entries.filter(({ dayType }) => countsAsWorkDay(dayType)).length,
        totalNetHours: sum(({ netHours }) => netHours),
        totalOvertimeHours: sum(({ overtimeHours }) => overtimeHours),
        /** Pay for the work alone, as the timesheets show it. */
        totalEarnings: sumOfMoney((entry) => (isComputed(entry) ? entry.totalEarnings : 0)),
        /** Per diem, kilometres and gear, less catering. */
        totalExtras: sumOfMoney((entry, sheet) =>
          extraLinesOf(entry, sheet).reduce((total, { amount }) => total + amount, 0),
        ),
        entryCount: entries.length,
        timesheetProjectCount: linkedProjects.length,
        currency,
      },
      linkedProjects,
      hasData: linkedProjects.length > 0 && entries.length > 0,
    }
  }, [sheets, all, projectId])
}
