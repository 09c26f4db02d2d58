/*
 * Checks that entries for the same day of a timesheet are joined into one, whatever order they
 * come in.
 */
import { expect, it } from 'vitest'
import type { TimeEntry } from '@/data/records/timeEntries'
import { dayIdOf, joinDoubledDays } from '.'

const date = '2026-02-11'
const entry = (id: string, updated_at: string, fields: Partial<TimeEntry> = {}): TimeEntry => ({
  id,
  timesheetProjectId: 's',
  date,
  updated_at,
  ...fields,
})

it('makes one day of two halves and two notes, the same on each device', () => {
  // The later entry has an empty call time, which must not wipe out the 08:00 of the earlier one.
  const halves = [
    entry('b', '2', { wrapTime: '18:45', notes: 'Tide late', callTime: '' }),
    entry('a', '1', { callTime: '08:00', wrapTime: '18:00', notes: 'Rain' }),
    entry('other', '1', { date: '2026-02-12' }),
  ]
  // The entry of 12 February stands alone, so it yields no joined day.
  const [joined, ...others] = joinDoubledDays(halves)
  expect(joined?.day).toMatchObject({
    id: 'a',
    callTime: '08:00',
    wrapTime: '18:45',
    notes: 'Tide late\nRain',
  })
  expect([others, joined?.doubles.map(({ id }) => id)]).toEqual([[], ['b']])
  // Reversed input must give the same id, fields and notes, or devices would disagree.
  expect(joinDoubledDays(halves.toReversed())).toEqual([joined])
  // Devices that know the day's own id all keep that one.
  expect(joinDoubledDays([...halves, entry(dayIdOf('s', date), '0')])[0]?.day.id).toBe(dayIdOf('s', date))
})
