/*
 * Feeds followLateHours two batches of received changes and watches the deleted mark of one
 * timesheet. The first batch brings hours together with the deletion, the second brings hours
 * alone, and only the second may bring the sheet back.
 */
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord, receivedRecords } from '@/core/records'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { followLateHours } from './followLateHours'

it('brings back a deleted timesheet only for hours of a device that did not know of its end', async () => {
  const stop = followLateHours()
  const sheet = { id: 'sheet', name: 'Kaltes Ufer' }
  const deleted = { ...sheet, deleted: true }
  const day = { id: 'day', timesheetProjectId: sheet.id, date: '2026-02-18' }
  addRecord(timesheetProjects, sheet)
  addRecord(timeEntries, day)
  const noted = { key: timeEntries.key, id: day.id, before: day, after: { ...day, callTime: '07:00' } }
  const isDeleted = () => getRecord(timesheetProjects, sheet.id)?.deleted
  receivedRecords.commit([noted, { key: timesheetProjects.key, id: sheet.id, before: sheet, after: deleted }])
  // The return is scheduled with a timeout, so the test has to let timers run before it can say
  // that nothing happened.
  await new Promise((resolve) => setTimeout(resolve, 5))
  expect(isDeleted()).toBe(true)
  receivedRecords.commit([{ ...noted, before: noted.after, after: { ...day, callTime: '06:00' } }])
  await vi.waitFor(() => expect(isDeleted()).toBe(false))
  stop()
})
