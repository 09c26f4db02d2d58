import { expect, it } from 'vitest'
import { listShootingDays, numberShootingDays } from './shootingDays'

it('numbers the shooting days on across periods, without weekends and holidays', () => {
  const schedule = {
    shootingPeriods: [
      { start: '2026-03-02', end: '2026-03-08' },
      { start: '2026-03-20', end: '2026-03-10' }, // ends before it starts
      { start: '2026-03-28', end: '2062-03-28' }, // a wrong year
      { start: '2026-02-30', end: '' }, // no such day
      { start: '2026-03-30', end: '' },
    ],
  }
  expect(
    numberShootingDays(schedule, {
      excludeWeekends: true,
      excludeHolidays: true,
      holidays: ['2026-03-03', 'soon', new Date(2026, 2, 5)],
    }),
  ).toEqual({ 1: '2026-03-02', 2: '2026-03-04', 3: '2026-03-06', 4: '2026-03-30' })
  expect(Object.keys(numberShootingDays(schedule))).toHaveLength(8)
})

it('lists each day once and in order, however the periods overlap', () => {
  const shootingPeriods = [
    { start: '2026-03-09', end: '2026-03-11' },
    { start: '2026-03-10', end: '' },
    { start: '2025-12-31', end: '' },
  ]
  expect(listShootingDays({ shootingPeriods })).toEqual([
    '2025-12-31',
    '2026-03-09',
    '2026-03-10',
    '2026-03-11',
  ])
})
