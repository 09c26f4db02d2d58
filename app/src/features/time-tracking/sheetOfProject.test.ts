import { expect, it } from 'vitest'
import type { TimeEntry } from '@/data/records/timeEntries'
import { sheetOfProject } from './sheetOfProject'

it.each([
  ['2026-11-04', 'puller', 'the day is noted there'],
  ['2026-11-05', 'operator', 'the other role was looked at last'],
  ['2026-06-01', 'spring', 'nothing else was kept then'],
  ['2027-01-01', 'operator', 'nothing was kept then'],
])('opens on %s the timesheet of the %s: %s', (date, id) => {
  const autumn = { startDate: '2026-11-02', endDate: '2026-11-30' }
  const sheets = [
    { id: 'puller', ...autumn },
    { id: 'operator', ...autumn },
    { id: 'spring', startDate: '2026-06-01', endDate: '2026-06-05' },
  ]
  const entries = [
    { id: '1', timesheetProjectId: 'puller', date: '2026-11-04' },
    { id: '2', timesheetProjectId: 'puller', date: '2026-11-05', deleted: true },
  ] as TimeEntry[]
  expect(sheetOfProject(sheets, { date, entries, chosenId: 'operator' })?.id).toBe(id)
})
