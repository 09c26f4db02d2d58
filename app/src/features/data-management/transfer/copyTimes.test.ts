/*
 * Checks the estimated turn from copying to reading back, the lack of times without a speed, and
 * the round ticks of the scale.
 */
import { expect, it } from 'vitest'
import type { DriveProgress } from '@/data/offloads'
import { clockTicks, clockTime, laneTimes } from './copyTimes'

const minute = 60_000
const drive = (fields: Partial<DriveProgress>) => ({ readyAt: 40 * minute, ...fields }) as DriveProgress

it.each([
  [
    'half is copied: the rest of copying is a third of what is left',
    { copiedBytes: 50, verifiedBytes: 0 },
    20,
  ],
  ['half is read back: that began as long ago as it will take', { copiedBytes: 100, verifiedBytes: 50 }, 0],
])('places the turn from copying to reading back when %s', (_case, bytes, turn) => {
  // It is minute 10 of 40, with 100 bytes in all. Half copied gives 10 + 30 × 0.5 / 1.5 = 20; half
  // read back gives 10 − 30 = −20, which is held at the start, 0.
  const times = laneTimes(drive({ ...bytes, status: 'copying' }), 100, 0, 10 * minute)
  expect(times).toEqual({ start: 0, turn: turn * minute, end: 40 * minute })
})

it('shows no times before there is a speed', () => {
  expect(laneTimes(drive({ readyAt: null }), 100, 0, minute)).toBeNull()
})

it('names round times, seven at most', () => {
  // Local time, so the expected clock times hold in any zone. Over 55 minutes a step of 5 would
  // give 11 intervals, more than 7, so the step is 10.
  const start = new Date(2026, 1, 18, 18, 43).getTime()
  expect(clockTicks(start, start + 55 * minute).map(clockTime)).toEqual([
    '18:50',
    '19:00',
    '19:10',
    '19:20',
    '19:30',
  ])
})
