import { expect, it } from 'vitest'
import { addRecord, getRecord } from '@/core/records'
import { timeEntries } from '@/data/records/timeEntries'
import { type HandedInWeek, timesheetProjects } from '@/data/records/timesheetProjects'
import { removeTrackedGear, renameTrackedGear, takeBackDays } from '.'

it('leaves days that were handed in as they are', () => {
  const week = (weekStart: string, status: HandedInWeek['status']) =>
    ({ weekStart, status, version: 1, days: [] }) as Partial<HandedInWeek> as HandedInWeek
  const { id: timesheetProjectId } = addRecord(timesheetProjects, {
    linkedProjectId: 'p',
    handedInWeeks: [
      week('2026-02-02', 'approved'),
      week('2026-02-09', 'submitted'),
      week('2026-02-16', 'rejected'),
    ],
  })
  const gearUsage = [{ kind: 'gear' as const, refId: 'cam', snapshotName: 'Camera' }]
  const days = ['2026-02-03', '2026-02-15', '2026-02-16', '2026-02-23'].map(
    (date) => addRecord(timeEntries, { timesheetProjectId, date, gearUsage }).id,
  )
  const names = () =>
    days.map((id) =>
      getRecord(timeEntries, id)
        ?.gearUsage?.map(({ snapshotName }) => snapshotName)
        .join(),
    )

  renameTrackedGear('p', 'gear:cam', 'A Cam')
  expect(names()).toEqual(['Camera', 'Camera', 'A Cam', 'A Cam'])
  const { changes } = removeTrackedGear('p', 'gear:cam')
  expect(names()).toEqual(['Camera', 'Camera', '', ''])
  expect(removeTrackedGear('p', 'gear:cam')).toEqual({ changes: [], isKept: true })
  takeBackDays(changes)
  expect(names()).toEqual(['Camera', 'Camera', 'A Cam', 'A Cam'])
})
