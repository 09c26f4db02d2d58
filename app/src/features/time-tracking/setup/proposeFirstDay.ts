import { dayNumber, toDay } from '@common/wallTime'
import { getLoaded, getRecords, loadRecords } from '@/core/records'
import { isWeekLocked } from '@/core/time-tracking'
import { findBilledSources } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import { timeEntries } from '@/data/records/timeEntries'
import { timeEntryVersions } from '@/data/records/timeEntryVersions'
import { toIsoDay } from '@/shared/utils/dates'

export const daysOfSheet = (sheetId: string) =>
  getRecords(timeEntries).filter(
    ({ timesheetProjectId, deleted }) => timesheetProjectId === sheetId && !deleted,
  )

/** The first day that another rate can pay without touching what is billed or handed in. */
export async function proposeFirstDay(sheetId: string): Promise<string> {
  await loadRecords(invoices)
  const billed = findBilledSources(getLoaded(invoices), getRecords(timeEntryVersions))
  const days = daysOfSheet(sheetId).toSorted((one, other) => one.date.localeCompare(other.date))
  const isSettled = ({ id, date }: (typeof days)[number]) =>
    billed.has(`timeEntry:${id}`) || isWeekLocked(sheetId, date)
  const last = days.findLastIndex(isSettled)
  const next = days[last + 1]?.date
  if (next) return next
  return toDay(Math.max(dayNumber(days[last]?.date ?? '') + 1, dayNumber(toIsoDay())))
}
