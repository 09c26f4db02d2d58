import { getLoaded, getRecord, getSingle, isLoaded } from '@/core/records'
import { daysOfSheet } from '@/core/time-tracking'
import { normalizeSpesenSettings } from '@/data/billing'
import { expenses } from '@/data/records/expenses'
import { preferences } from '@/data/records/preferences'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { currencyOf, dayIdOf } from '@/data/time-tracking'

/** Whether trips write their per diems into the days of a timesheet. */
export function takesPerDiems(sheetId: string): boolean {
  const sheet = getRecord(timesheetProjects, sheetId)
  const { fillEntryPerDiem } = normalizeSpesenSettings(getSingle(preferences).spesenAutomation)
  // Per diems are euros: a timesheet in francs would pay the same number of these.
  return fillEntryPerDiem && !!sheet && currencyOf(sheet) === 'EUR'
}

/**
 * What a booked trip of a timesheet pays for one of its days. A trip that isn't a draft any more may be paid already, as
 * one sum with the days that were missing then.
 */
export function bookedPerDiem(sheetId: string, date: string): number | undefined {
  if (!isLoaded(expenses) || !takesPerDiems(sheetId)) return undefined
  const days = new Set([dayIdOf(sheetId, date), ...daysOfSheet(sheetId).map(({ id }) => id)])
  return getLoaded(expenses)
    .filter(({ deleted, status = 'draft' }) => !deleted && status === 'draft')
    .filter(({ linkedTimeEntryId }) => linkedTimeEntryId && days.has(linkedTimeEntryId))
    .flatMap(({ travel }) => travel?.computedBreakdown?.details ?? [])
    .find((detail) => detail.date === date && detail.dayAmount > 0)?.dayAmount
}
