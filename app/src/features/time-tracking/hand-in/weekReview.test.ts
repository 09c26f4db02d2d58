/*
 * Plays a week through hand-in, review and return against real records, with a pretended server.
 * startSheet makes a timesheet, and its answer function feeds server rows through keepWeeks, as
 * the app does with real ones. The tests then compare what the days earn, what reviewOf says and
 * what sheetWeeksOf would hand in next. Steps within a test build on each other, since each answer
 * changes the row that the one before left.
 */
import { dayNumber } from '@common/wallTime'
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord, removeRecord, updateRecord } from '@/core/records'
import { getComputedEntries } from '@/core/time-tracking'
import { timeEntries } from '@/data/records/timeEntries'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { computeEntryEarnings } from '@/data/time-tracking'
import type { ProjectTimesheet } from '@/data/time-tracking/services/timeCostSyncService'
import { findDay, writeDay } from '../dayEdits'
import { keepWeeks } from './ownWeeks'
import { repricedDays } from './repricedDays'
import { sheetWeeksOf } from './sheetWeeks'
import { reviewOf } from './weekReview'

/**
 * The mock is moved above the imports, so what its factory uses has to be hoisted too. The display
 * name is just the front of the mail address, which leaves no real name to hand in.
 */
const user = vi.hoisted(() => ({ email: 'ivo.b@example.org', displayName: 'ivo.b' }))
vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getAuthState: () => ({ user }) }))

const monday = dayNumber('2026-02-09')

/** Somebody with a timesheet, and a server that answers with what it got. */
function startSheet(project: string) {
  const { id } = addRecord(timesheetProjects, {
    linkedProjectId: project,
    rate: { amount: 480, type: 'daily' },
    conditions: { mileageRate: 0.3, mealPenalties: false },
    agreementId: '__none__',
    customAgreementConfig: { standardDailyHours: 10 },
  })
  // Reads the records afresh, so each call sees what the last answer or edit left.
  const read = () => {
    const sheet = getRecord(timesheetProjects, id)
    if (!sheet) throw new Error('The timesheet is gone')
    const entries = getComputedEntries().filter(({ timesheetProjectId }) => timesheetProjectId === id)
    const earned = entries.reduce((sum, entry) => sum + computeEntryEarnings(entry, sheet), 0)
    return { earned, review: reviewOf(sheet, monday, entries) }
  }
  let row: Partial<ProjectTimesheet> = { version: 0 }
  // Changes are laid over the last row and the version goes up by one. Fields that aren't named
  // carry over, so a test has to clear original_entries itself. The row is spread last, which lets
  // a test replace timesheet_id as well.
  const answer = (changes: Partial<ProjectTimesheet>) => {
    row = { ...row, ...changes, version: (row.version ?? 0) + 1 }
    keepWeeks([
      {
        id: 'w',
        project_id: project,
        timesheet_id: id,
        week_start: '2026-02-09',
        ...row,
      } as ProjectTimesheet,
    ])
  }
  const handIn = () => {
    const entries = sheetWeeksOf(project, monday).flatMap((week) => week.entries)
    answer({ status: 'submitted', entries })
    return entries
  }
  return { id, read, answer, handIn }
}

it('keeps the price of what was handed in, until production returns it', () => {
  const { id, read, answer, handIn } = startSheet('p')
  writeDay(id, '2026-02-09', { callTime: '08:00', wrapTime: '18:00', mileageKm: 100 })
  writeDay(id, '2026-02-10', { callTime: '08:00', wrapTime: '18:00' })
  const entries = handIn()
  // Neither the new rate nor the new mileage may reach the submitted days: they still earn 480 +
  // 480 and 100 km at 0.3, which is 990. The review's pay of 960 leaves the mileage out.
  updateRecord(timesheetProjects, id, {
    rate: { amount: 600, type: 'daily' },
    conditions: { mileageRate: 1, mealPenalties: false },
  })
  expect(read()).toMatchObject({ earned: 990, review: { status: 'submitted', pay: 960, differing: [] } })

  // What production approves instead is what everybody reads.
  const adjusted = entries.map((day, index) => (index ? { ...day, earnings: 400 } : day))
  // The second day falls to 400, so pay is 480 + 400 = 880, and 910 with the mileage. The original
  // entries still give 960 as the pay before.
  answer({ status: 'approved', entries: adjusted, original_entries: entries, adjustment_note: 'Half a day' })
  expect(read()).toMatchObject({ earned: 910, review: { pay: 880, payBefore: 960, reason: 'Half a day' } })
  // Once returned, the days follow the timesheet again: 600 + 600 and 100 km at 1 make 1300.
  answer({ status: 'rejected', entries, original_entries: null, rejection_reason: 'The rate is 600' })
  expect(read()).toMatchObject({ earned: 1300, review: { status: 'rejected', reason: 'The rate is 600' } })
})

it('names days that production has not as they stand here, and hands in no week twice', () => {
  const { id, read, answer, handIn } = startSheet('q')
  writeDay(id, '2026-02-09', { callTime: '08:00', wrapTime: '18:00' })
  handIn()
  expect(sheetWeeksOf('q', monday)).toEqual([])
  writeDay(id, '2026-02-10', { callTime: '08:00' })
  // The write to the submitted week left no entry: one for 10 February would be listed as
  // differing.
  expect(read()).toMatchObject({ earned: 480, review: { differing: [] } }) // others look at it

  // From a device that did not know of the hand-in yet.
  answer({ status: 'withdrawn' })
  // With the week withdrawn the day can be written. The next answer still carries the entries of
  // the first hand-in, so production has one day and this device two.
  writeDay(id, '2026-02-10', { callTime: '08:00', wrapTime: '18:00' })
  answer({ status: 'submitted' })
  expect(read()).toMatchObject({ earned: 960, review: { pay: 480, differing: ['2026-02-10'] } })
  // The differing day makes sheetWeeksOf return the submitted week again, now with both days.
  expect(handIn()).toHaveLength(2)
  expect(read()).toMatchObject({ earned: 960, review: { pay: 960, differing: [] } })

  // A row without a timesheet id goes to the project's first timesheet, here the only one.
  answer({ status: 'approved', timesheet_id: '' }) // handed in by an older version
  expect(read().review.status).toBe('approved')
})

it('says that a device with an earlier version has handed days in with a rate that only holds for later ones', () => {
  const { id, read, answer, handIn } = startSheet('u')
  writeDay(id, '2026-02-09', { callTime: '08:00', wrapTime: '18:00' })
  const rate = { amount: 600, type: 'daily' as const }
  updateRecord(timesheetProjects, id, { rate }) // all that such a device reads
  const entries = handIn()
  // The earlier rate covers 9 February, so the day is worth 480 here while production has it at
  // 600. That alone makes it differ, though its times are the same.
  updateRecord(timesheetProjects, id, { earlierRates: [{ id: 'r', until: '2026-02-15', amount: 480 }] })
  expect(read()).toMatchObject({ earned: 480, review: { pay: 600, payHere: 480, differing: ['2026-02-09'] } })
  // Approval settles the price at 600, whatever this device reckons.
  answer({ status: 'approved', entries })
  expect(read()).toMatchObject({ earned: 600, review: { pay: 600, differing: [] } })
  // An approved week isn't handed in again, so the row first goes back to submitted. The day then
  // differs once more and goes out at 480.
  answer({ status: 'submitted' })
  handIn()
  expect(read()).toMatchObject({ earned: 480, review: { pay: 480, differing: [] } })
})

it('names what days pay otherwise that nobody has touched since they were handed in', () => {
  const { id, answer, handIn } = startSheet('t')
  writeDay(id, '2026-02-09', { callTime: '08:00', wrapTime: '18:00' })
  writeDay(id, '2026-02-10', { callTime: '08:00', wrapTime: '18:00' })
  handIn()
  answer({ status: 'withdrawn' })
  // Longer hours make this a touched day, which repricedDays leaves out from here on.
  writeDay(id, '2026-02-10', { callTime: '08:00', wrapTime: '19:00' })
  const read = () => {
    const entries = getComputedEntries().filter(({ timesheetProjectId }) => timesheetProjectId === id)
    return repricedDays(getRecord(timesheetProjects, id) as TimesheetProject, monday, entries)
  }
  expect(read()).toBeNull()
  updateRecord(timesheetProjects, id, { rate: { amount: 600, type: 'daily' } })
  // Both days now follow the new rate, but only 9 February is as it was handed in.
  expect(read()).toEqual({ count: 1, before: 480, now: 600 })
})

it('hands in again a week whose only day another device has deleted', () => {
  const { id, read, answer, handIn } = startSheet('r')
  writeDay(id, '2026-02-09', { callTime: '08:00', wrapTime: '18:00' })
  handIn()
  // Removes the record directly, as if the deletion had come from another device.
  removeRecord(timeEntries, findDay(id, '2026-02-09')?.id ?? '')
  // The date is found through production's days, as no entry has it any more.
  expect(read().review).toMatchObject({ pay: 480, differing: ['2026-02-09'] })
  // The empty week still goes out, because production would otherwise keep paying 480 for it.
  expect(sheetWeeksOf('r', monday)).toMatchObject([{ readVersion: 1, summary: { earnings: 0 }, entries: [] }])
  handIn()
  expect(read().review).toMatchObject({ status: 'submitted', pay: 0, differing: [] })
  // Taken back and without entries, the week has nothing left to hand in.
  answer({ status: 'withdrawn' })
  expect(sheetWeeksOf('r', monday)).toEqual([])
})

it.each([
  ['', ''],
  ['ivo.b', ''],
  ['Ivo Brandt', 'Ivo Brandt'],
])(
  'hands in the hours of “%s” under the name “%s”: production knows better than a mail address',
  (written, name) => {
    // A project for each case keeps sheetWeeksOf to a single timesheet.
    const project = `named ${written}`
    const { id } = startSheet(project)
    updateRecord(timesheetProjects, id, { crewMemberName: written })
    writeDay(id, '2026-02-09', { callTime: '08:00', wrapTime: '18:00' })
    expect(sheetWeeksOf(project, monday).map(({ summary }) => summary.crewName)).toEqual([name])
  },
)
