/*
 * Merges changes that two sides have made to the same span, in projects, rentals and calendar
 * events. Where one side moved the span and the other changed its length, both changes are
 * expected to add up. Where the sum would end before it starts, one side's span stays whole, and
 * two different new ends are refused for people to decide.
 */
import { expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { type CalendarEvent, calendarEvents } from '@/data/records/calendarEvents'
import { projects } from '@/data/records/projects'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'

const december = (day: number) => `2026-12-${String(day).padStart(2, '0')}`
const period = (first: number, last: number) => ({ id: 'main', start: december(first), end: december(last) })
type Days = readonly [first: number, last: number]
/**
 * The travel days have the same span but an id of their own, as periods of all lists are matched
 * by id.
 */
const shooting = (...[first, last]: Days) =>
  ({
    id: 'p',
    name: 'Ufer',
    categories: [],
    temporaryGear: [],
    shootSchedule: { shootingPeriods: [period(first, last)] },
    travelDays: [{ ...period(first, last), id: 'travel' }],
  }) as unknown as Project

// All rows start from 1 to 5 December. In the first, 8–12 adds 7 to both ends and 1–6 adds 1 to
// the last: 8–13. In the third, the sum would be 8–6, so the moved span stays as it is.
it.each<[string, one: Days, other: Days, expected: Days]>([
  ['moved, and made longer', [8, 12], [1, 6], [8, 13]],
  ['moved, and begun later', [8, 12], [3, 5], [10, 12]],
  ['moved, and cut to less than is left', [8, 9], [1, 2], [8, 9]],
  ['begun later, and made longer', [2, 5], [1, 6], [2, 6]],
  ['moved alone', [8, 12], [1, 5], [8, 12]],
])('keeps a period whole that two people have %s', (_, one, other, expected) => {
  const common = shooting(1, 5)
  const sides = [shooting(...one), shooting(...other)] as const
  for (const [mine, theirs] of [sides, sides.toReversed()]) {
    const { record, refused } = mergeVersions(projects, { common, mine, theirs })
    expect(refused).toEqual([])
    expect(record).toMatchObject({
      shootSchedule: { shootingPeriods: [period(...expected)] },
      travelDays: [{ start: december(expected[0]), end: december(expected[1]) }],
    })
  }
})

it('leaves the days of one of two people who have each cut off the other’s', () => {
  const { record } = mergeVersions(projects, {
    common: shooting(1, 5),
    mine: shooting(4, 5),
    theirs: shooting(1, 2),
  })
  // Added up, the days would run from 4 to 2, so those of `theirs` stay.
  expect(record).toMatchObject({ shootSchedule: { shootingPeriods: [period(1, 2)] } })
})

it('asks which of two last days is right', () => {
  const sides = { mine: shooting(1, 3), theirs: shooting(1, 2) }
  const { refused } = mergeVersions(projects, { common: shooting(1, 5), ...sides })
  // Twice, as the shooting period and the travel days both have a disputed end.
  expect(refused.map(({ path }) => path.at(-1))).toEqual(['end', 'end'])
})

it('extends a rental that another device has moved', () => {
  const rented = (first: number, last: number) =>
    ({ id: 'r', start_date: december(first), end_date: december(last) }) as RentalTransaction
  const { record, refused } = mergeVersions(rentalTransactions, {
    common: rented(1, 5),
    mine: rented(8, 12),
    theirs: rented(1, 6),
  })
  expect([record, refused]).toMatchObject([rented(8, 13), []])
})

it('makes an event longer that another device has moved', () => {
  // Written as `toISOString` writes moments, so that a joined end compares as text.
  const event = (start: string, end: string) =>
    ({
      id: 'e',
      title: 'Kino',
      start: `2026-12-04T${start}:00.000Z`,
      end: `2026-12-04T${end}:00.000Z`,
    }) as CalendarEvent
  const { record, refused } = mergeVersions(calendarEvents, {
    common: event('14:00', '15:00'),
    mine: event('17:00', '18:00'),
    theirs: event('14:00', '15:30'),
  })
  // Both ends moved by three hours and the end by 30 minutes more: 15:00 becomes 18:30.
  expect([record, refused]).toMatchObject([event('17:00', '18:30'), []])
})
