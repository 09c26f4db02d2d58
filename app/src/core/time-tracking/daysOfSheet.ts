import { type TimeEntry, timeEntries } from '@/data/records/timeEntries'
import { getRecords } from '../records'

/** The days that are noted in a timesheet. */
export const daysOfSheet = (sheetId: string): TimeEntry[] =>
  getRecords(timeEntries).filter((entry) => entry.timesheetProjectId === sheetId && !entry.deleted)
