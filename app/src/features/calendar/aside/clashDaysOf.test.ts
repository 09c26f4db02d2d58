import { expect, it } from 'vitest'
import { type CalendarEntry, gearEntries } from '@/data/calendar'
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
  const bookings = [
    { kind: 'gear' as const, subjectId: 'zoom', projectIds: ['long', 'short'], days: [6, 7, 8] },
  ]
  expect([...clashDaysOf(bookings, entries)]).toEqual([
    ['prep', [6]],
    ['shoot', [7, 8]],
  ])
})

it.each([
  ['a sub-rental', false, ['subrental/r']],
  ['the one item of it', true, ['subrental/r/1']],
])('marks %s whose gear is booked twice', (_, isByItem, marked) => {
  const items = [
    { id: 'a', name: 'Bag' },
    { id: 'b', name: 'Zoom', gear_id: 'zoom' },
    { id: 'c', name: 'Tripod', gear_id: 'tripod' },
  ]
  const rental = { id: 'r', start_date: '1970-01-06', end_date: '1970-01-09', items }
  const lent = gearEntries({ ownedGear: [], timelineEvents: [], rentalTransactions: [rental] }, isByItem)
  const bookings = [{ kind: 'gear' as const, subjectId: 'zoom', projectIds: ['shoot', 'r'], days: [7, 8] }]
  const clashes = clashDaysOf(bookings, [entry('shoot', 'shoot', 7, 9), ...lent])
  expect([...clashes]).toEqual([['shoot', [7, 8]], ...marked.map((id) => [id, [7, 8]])])
})
