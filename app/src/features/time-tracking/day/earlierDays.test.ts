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
    // Was noted twice, and not handed in.
    { ...version('25', day({ wrapTime: '23:00' })), reason: 'joined' },
  ]
  const place = { sheetId: 's', date: '2027-03-01' }
  const told = earlierDays(versions, {
    ...place,
    entry: day({ wrapTime: '17:00', notes: 'Rain', forceMealPenalty: true }),
  })
  expect(
    told.map(({ keptAt, changes }) => [keptAt, ...changes.map(({ field, was, is }) => [field, was, is])]),
  ).toEqual([
    [
      '3',
      ['wrapTime', '19:00', '17:00'],
      ['notes', undefined, 'Rain'],
      ['forceMealPenalty', undefined, true], // pays another sum
    ],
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
  const untilOf = (now: TimeEntry | undefined) =>
    earlierDays(versions, { sheetId: 's', date: '2027-03-01', entry: now })[0]?.until
  expect(untilOf(entry)).toBe('2027-03-08T09:00:00Z')
  expect(untilOf(undefined)).toBeUndefined() // deleted, and nobody knows when
})
