import { expect, it } from 'vitest'
import { listShootDays, normalizeSchedulePeriod, normalizeShootSchedule } from './scheduleNormalizer'

const empty = { start: '', end: '' }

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
  const withoutEmpty = { prepPeriods: [], shootingPeriods: shooting, returnDays: [] }
  for (const value of [
    { from: '2026-05-01', until: '2026-05-03' },
    shooting,
    { shoot: shooting, prep: [{}] },
  ])
    expect(normalizeShootSchedule(value, { keepEmpty: false })).toMatchObject(withoutEmpty)
  expect(normalizeShootSchedule(withoutEmpty, { keepEmpty: false })).toBe(withoutEmpty)
})

it('lists each day once, and only the start of a period that makes no sense', () => {
  const shootSchedule = {
    prepPeriods: [{ start: '2026-03-28', end: '2026-03-30' }],
    shootingPeriods: [
      { start: '2026-03-30', end: '2026-03-31' },
      { start: '2026-04-05', end: '2026-04-01' },
      { start: '0202-04-05', end: '2026-04-01' },
    ],
    returnDays: [empty],
  }
  expect(listShootDays({ shootSchedule })).toEqual([
    '0202-04-05',
    '2026-03-28',
    '2026-03-29',
    '2026-03-30',
    '2026-03-31',
    '2026-04-05',
  ])
})
