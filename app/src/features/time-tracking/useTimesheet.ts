import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { useMemo, useRef } from 'react'
import { useComputedEntries } from '@/core/time-tracking'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { type ComputedEntry, computeEntryEarnings, countWorkDays, isComputed } from '@/data/time-tracking'
import { monthFrom, weekOf } from '@/shared/utils/calendarDays'
import { entriesWithin } from './entriesWithin'

export type AnyEntry = TimeEntry | ComputedEntry

export interface Totals {
  days: number
  hours: number
  overtime: number
  /** Pay for the work alone. */
  pay: number
  perDiem: number
  /** Pay with per diem, kilometres and gear, less catering. */
  all: number
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0)

export function totalsOf(entries: readonly AnyEntry[], sheet: TimesheetProject): Totals {
  const computed = entries.filter(isComputed)
  return {
    days: countWorkDays(entries),
    hours: roundMoney(sum(computed.map(({ netHours }) => netHours))),
    overtime: roundMoney(sum(computed.map(({ overtimeHours }) => overtimeHours))),
    pay: roundMoney(sum(computed.map(({ totalEarnings }) => totalEarnings))),
    perDiem: roundMoney(sum(entries.map(({ perDiem }) => Number(perDiem) || 0))),
    all: roundMoney(sum(entries.map((entry) => computeEntryEarnings(entry, sheet)))),
  }
}

/** Groups whose entries are the same stay the same lists, so that what shows them is not drawn again. */
function useStableGroups<Key>(groups: Map<Key, AnyEntry[]>): Map<Key, AnyEntry[]> {
  const before = useRef(groups)
  if (before.current !== groups) {
    for (const [key, entries] of groups) {
      const last = before.current.get(key)
      if (last?.length === entries.length && entries.every((entry, index) => entry === last[index]))
        groups.set(key, last)
    }
    before.current = groups
  }
  return groups
}

/** The month of a day, as far as it is logged. Whole weeks are computed, so half a week at its edge has its overtime. */
export function useTimesheet(sheet: TimesheetProject, day: number) {
  const all = useComputedEntries()
  const ofSheet = useMemo(
    () => all.filter(({ timesheetProjectId }) => timesheetProjectId === sheet.id),
    [all, sheet.id],
  )
  const first = monthFrom(day)
  const next = monthFrom(day, 1)
  const month = useMemo(() => {
    const ofMonth = entriesWithin(ofSheet, first, next)
    const ofWeeks = entriesWithin(ofSheet, weekOf(first), weekOf(next - 1) + 7)
    return {
      ofSheet,
      ofMonth,
      byDay: groupBy(ofMonth, ({ date }) => dayNumber(date)),
      byWeek: groupBy(ofMonth, ({ date }) => weekOf(dayNumber(date))),
      /** Mondays of the weeks in which something is logged, also where that lies in the next month or the last one. */
      loggedWeeks: new Set(ofWeeks.map(({ date }) => weekOf(dayNumber(date)))) as ReadonlySet<number>,
      totals: totalsOf(ofMonth, sheet),
      first,
      last: next - 1,
    }
  }, [ofSheet, sheet, first, next])
  useStableGroups(month.byWeek)
  return month
}

export type Timesheet = ReturnType<typeof useTimesheet>
