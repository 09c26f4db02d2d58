import { dayNumber, toDay } from '@common/wallTime'
import { loadBillingRecords, readBilled } from '@/core/invoices'
import { daysOfSheet, isWeekLocked } from '@/core/time-tracking'
import { toIsoDay } from '@/shared/utils/dates'

/** The first day that another rate can pay without touching what is billed or handed in. */
export async function proposeFirstDay(sheetId: string): Promise<string> {
  const billed = readBilled(await loadBillingRecords())
  const days = daysOfSheet(sheetId).toSorted((one, other) => one.date.localeCompare(other.date))
  const isSettled = ({ id, date }: (typeof days)[number]) =>
    billed.has(`timeEntry:${id}`) || isWeekLocked(sheetId, date)
  const last = days.findLastIndex(isSettled)
  const next = days[last + 1]?.date
  if (next) return next
  return toDay(Math.max(dayNumber(days[last]?.date ?? '') + 1, dayNumber(toIsoDay())))
}
