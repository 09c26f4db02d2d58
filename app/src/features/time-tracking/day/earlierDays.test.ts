import { expect, it } from 'vitest'
import type { TimeEntry } from '@/data/records/timeEntries'
import { earlierDays } from './earlierDays'

const day = (fields: Partial<TimeEntry>): TimeEntry => ({
  id: 'd',
  timesheetProjectId: 's',
  date: '2027-03-01',
  callTime: '07:00',
  ...fields,
})

it('knows what a day said each time it was handed in, and leaves out what stayed as it was', () => {
  const version = (id: string, snapshotData: TimeEntry) => ({
    id,
    entryId: 'd',
    snapshotData,
    versionCreatedAt: id,
  })
  const versions = [
    version('3', day({ wrapTime: '19:00', perDiem: 0 })),
    version('1', day({ wrapTime: '18:00' })),
    version('2', day({ wrapTime: '19:00' })),
    version('4', day({ date: '2027-03-02', wrapTime: '20:00' })),
  ]
  const place = { sheetId: 's', date: '2027-03-01' }
  const told = earlierDays(versions, { ...place, entry: day({ wrapTime: '17:00', notes: 'Rain' }) })
  expect(
    told.map(({ until, changes }) => [until, ...changes.map(({ field, was, is }) => [field, was, is])]),
  ).toEqual([
    ['3', ['wrapTime', '19:00', '17:00'], ['notes', undefined, 'Rain']],
    ['1', ['wrapTime', '18:00', '19:00']],
  ])
  // A day that was taken out afterwards had been handed in all the same.
  expect(earlierDays(versions, { ...place, entry: undefined })[0]?.changes).toHaveLength(2)
})

it('says until when a day held: another edit ended it, not the hour at which it was handed in', () => {
  const versions = [
    {
      id: 'a',
      entryId: 'd',
      snapshotData: day({ wrapTime: '19:30' }),
      versionCreatedAt: '2027-03-05T18:00:00Z',
    },
  ]
  const entry = day({ wrapTime: '19:00', updated_at: '2027-03-08T09:00:00Z' })
  const [told] = earlierDays(versions, { sheetId: 's', date: '2027-03-01', entry })
  expect(told?.until).toBe('2027-03-08T09:00:00Z')
})
