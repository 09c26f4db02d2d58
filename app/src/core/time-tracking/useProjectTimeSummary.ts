import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { useMemo } from 'react'
import { labourOf } from '@/data/budget'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { countsAsWorkDay, currencyOf, extraLinesOf, isComputed } from '@/data/time-tracking'
import { useRecords } from '../records'
import { useComputedEntries } from './useComputedEntries'

const sum = (figures: readonly number[]) => roundMoney(figures.reduce((total, figure) => total + figure, 0))

/** What the user's own timesheets say of a project. */
export function useProjectTimeSummary(projectId: string) {
  const sheets = useRecords(timesheetProjects)
  const all = useComputedEntries()
  return useMemo(() => {
    const linkedProjects = sheets.filter((sheet) => !sheet.deleted && sheet.linkedProjectId === projectId)
    const bySheet = new Map(linkedProjects.map((sheet) => [sheet.id, sheet]))
    const days = all.flatMap((entry) => {
      const sheet = bySheet.get(entry.timesheetProjectId)
      return sheet ? { entry, sheet } : []
    })
    // Another currency can't be added up.
    const byCurrency = groupBy(days, ({ sheet }) => currencyOf(sheet))
    return {
      pay: [...byCurrency].map(([currency, paid]) => {
        const computed = paid.map(({ entry }) => entry).filter(isComputed)
        const { surcharges, overtime } = labourOf(computed)
        return {
          currency,
          /** Pay for the work alone, as the timesheets show it. */
          earnings: sum(computed.map(({ totalEarnings }) => totalEarnings)),
          /** Per diem, kilometres and gear, less catering. */
          extras: sum(
            paid.flatMap(({ entry, sheet }) => extraLinesOf(entry, sheet).map(({ amount }) => amount)),
          ),
          /** What of the pay came on top of the day rates. */
          surcharges: { ...surcharges, overtime },
        }
      }),
      totals: {
        workDays: days.filter(({ entry }) => countsAsWorkDay(entry.dayType)).length,
        netHours: sum(days.map(({ entry }) => entry.netHours ?? 0)),
        overtimeHours: sum(days.map(({ entry }) => entry.overtimeHours ?? 0)),
      },
      hasData: days.length > 0,
    }
  }, [sheets, all, projectId])
}
