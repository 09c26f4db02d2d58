import { expect, it } from 'vitest'
import { findShootDay } from './findShootDay'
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
  expect(listShootingDays({ shootSchedule: { prepPeriods: [], shootingPeriods, returnDays: [] } })).toEqual([
    '2025-12-31',
    '2026-03-09',
    '2026-03-10',
    '2026-03-11',
  ])
})

it('counts without the days that the project leaves out', () => {
  const shootSchedule = {
    prepPeriods: [],
    shootingPeriods: [{ start: '2026-10-30', end: '2026-11-03' }], // Friday to Tuesday
    returnDays: [],
  }
  const project = { shootSchedule, excludeWeekendsFromCalendar: true }
  expect(listShootingDays(project)).toEqual(['2026-10-30', '2026-11-02', '2026-11-03'])
  const inSaxony = { ...project, excludeHolidaysFromCalendar: true, calendarRegion: 'de-sn' }
  expect(
    listShootingDays({
      ...inSaxony,
      shootSchedule: { ...shootSchedule, shootingPeriods: [{ start: '2025-10-31', end: '2025-11-03' }] },
    }),
  ).toEqual(['2025-11-03'])
  expect(findShootDay(project, '2026-10-31')).toBeNull()
  expect(findShootDay(project, '2026-11-02')).toEqual({ day: 2, total: 3 })
})
