/*
 * Checks that single periods and whole schedules are read alike from texts, pairs, ranges and
 * records with older field names. A schedule already in shape has to come back as the same object.
 */
import { expect, it } from 'vitest'
import { normalizeSchedulePeriod, normalizeShootSchedule } from './scheduleNormalizer'

const empty = { start: '', end: '' }

// `toEqual` also fails on extra fields: a null `locationId` has to survive, while a period with
// only an end turns that into its start and loses its id.
it.each([
  ['', empty],
  ['2026-05-01', { start: '2026-05-01', end: '' }],
  [['', '01.05.2026'], { start: '2026-05-01', end: '' }],
  [
    { from: '2026-05-01', until: '2026-05-03', id: 'x', locationId: null },
    { start: '2026-05-01', end: '2026-05-03', id: 'x', locationId: null },
  ],
  [
    { end: '2026-05-03', id: 'x' },
    { start: '2026-05-03', end: '' },
  ],
  [7, empty],
])('reads the period %j', (value, period) => {
  expect(normalizeSchedulePeriod(value)).toEqual(period)
})

it('reads a schedule in every form it ever had, and keeps one in shape as it is', () => {
  const shooting = [{ start: '2026-05-01', end: '2026-05-03' }]
  expect(normalizeShootSchedule('2026-05-01')).toEqual({
    prepPeriods: [empty],
    shootingPeriods: [{ start: '2026-05-01', end: '' }],
    returnDays: [empty],
  })
  // With `keepEmpty` off, the blank prep row of the third form must vanish.
  const withoutEmpty = { prepPeriods: [], shootingPeriods: shooting, returnDays: [] }
  for (const value of [
    { from: '2026-05-01', until: '2026-05-03' },
    shooting,
    { shoot: shooting, prep: [{}] },
  ])
    expect(normalizeShootSchedule(value, { keepEmpty: false })).toMatchObject(withoutEmpty)
  expect(normalizeShootSchedule(withoutEmpty, { keepEmpty: false })).toBe(withoutEmpty)
})
