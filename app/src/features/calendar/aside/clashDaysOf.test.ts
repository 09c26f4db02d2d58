import { expect, it } from 'vitest'
import type { CalendarEntry } from '@/data/calendar'
import { clashDaysOf } from './clashDaysOf'

const entry = (id: string, projectId: string, first: number, last: number) =>
  ({ id, projectId, first, last, source: 'schedule' }) as CalendarEntry

it('marks all shared days of the project that began later, and none of its free ones', () => {
  const entries = [
    entry('long shoot', 'long', 1, 40),
    entry('prep', 'short', 5, 6),
    entry('shoot', 'short', 7, 9),
    entry('return', 'short', 10, 10),
  ]
  const bookings = [{ kind: 'gear' as const, projectIds: ['long', 'short'], days: [6, 7, 8] }]
  expect([...clashDaysOf(bookings, entries)]).toEqual([
    ['prep', [6]],
    ['shoot', [7, 8]],
  ])
})
