import { useMemo, useSyncExternalStore } from 'react'
import { customAgreements } from '@/data/records/customAgreements'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import {
  computeProjectEntries,
  officialHolidaysVersion,
  subscribeToOfficialHolidays,
} from '@/data/time-tracking'
import { getRecords, useRecords } from '../records'

/**
 * Every logged day with its hours and pay, by the rules and holidays of its own engagement. Whoever shows a day takes
 * it from here, so that it has one price everywhere.
 */
export function useComputedEntries() {
  const sheets = useRecords(timesheetProjects)
  const days = useRecords(timeEntries)
  const agreements = useRecords(customAgreements)
  const holidays = useSyncExternalStore(subscribeToOfficialHolidays, officialHolidaysVersion)
  // biome-ignore lint/correctness/useExhaustiveDependencies: other holidays mean other pay
  return useMemo(() => computeProjectEntries(sheets, days, agreements), [sheets, days, agreements, holidays])
}

/** Computes all entries for what happens at a press. */
export const getComputedEntries = () =>
  computeProjectEntries(getRecords(timesheetProjects), getRecords(timeEntries), getRecords(customAgreements))
