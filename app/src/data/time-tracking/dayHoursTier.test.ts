/*
 * Checks how the hours of several timesheets are added up by day and rated against the lowest
 * limit among them.
 */
import { dayNumber } from '@common/wallTime'
import { expect, it } from 'vitest'
import { hoursByDay } from './dayHoursTier'

it('adds up the hours of a day, and marks it by the lowest limit of its timesheets', () => {
  const entry = (timesheetProjectId: string, day: string, netHours?: number) => ({
    timesheetProjectId,
    date: day,
    netHours,
  })
  const days = hoursByDay(
    [
      entry('film', '2026-02-16', 9.5),
      entry('film', '2026-02-17', 6),
      entry('office', '2026-02-17', 3.25),
      entry('office', '2026-02-18', 9.5),
      entry('office', '2026-02-19'),
    ],
    [{ id: 'film' }, { id: 'office', conditions: { longDayHours: 7 } }],
  )
  const tierOn = (day: string) => {
    const { totalHours, thresholdHours, tier } = days.get(dayNumber(day)) ?? {}
    return [totalHours, thresholdHours, tier]
  }
  expect(tierOn('2026-02-16')).toEqual([9.5, 10, 'normal'])
  // 6 + 3.25 hours are 2.25 above the office's limit of 7, and more than 2 above is excessive.
  expect(tierOn('2026-02-17')).toEqual([9.25, 7, 'excessive'])
  expect(tierOn('2026-02-18')).toEqual([9.5, 7, 'excessive'])
  // An entry without hours counts as 0 but still brings its timesheet's limit.
  expect(tierOn('2026-02-19')).toEqual([0, 7, 'normal'])
})
