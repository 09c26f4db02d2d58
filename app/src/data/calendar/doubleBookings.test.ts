/*
 * Checks that people and own gear asked for by two projects, or by a project and a sub-rental, on
 * the same days come out of `findDoubleBookings` with the right number of days. The builders make
 * a project with one crew member, or empty its crew and give it camera rows instead, so a case
 * tests either people or gear. One shared day is enough for a person to clash; the camera clashes
 * once more than its two units are asked for.
 */
import { expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import type { Project } from '@/types'
import { findDoubleBookings } from '.'

/**
 * `fields` is spread last and replaces whole properties: a case that passes `crew` loses the
 * default member. The member's id is built from the project's, which is why a `crewSchedule` of
 * project b names "b-nuri".
 */
const project = (id: string, start: string, end: string, fields: Partial<Project> = {}): Project => ({
  id,
  name: id,
  categories: [],
  temporaryGear: [],
  crew: [{ id: `${id}-nuri`, contactId: 'nuri', name: 'Nuri Aydin' }],
  shootSchedule: { prepPeriods: [], shootingPeriods: [{ start, end }], returnDays: [] },
  ...fields,
})
/**
 * Demands are grouped by the id that the address book finds, so a crew member with the merged
 * contact "aydin" counts as "nuri".
 */
const contacts = addressBookOf([
  { id: 'nuri', name: 'Nuri Aydin' },
  { id: 'aydin', name: 'Aydin', merged: true, mergedInto: 'nuri' },
])
const shared = (...projects: Project[]) =>
  findDoubleBookings(projects, contacts, [{ id: 'camera', label: 'KOMODO', quantity: 2 }]).map(
    ({ name, days }) => [name, days.length] as const,
  )
/**
 * `fields` goes into the gear row, not into the project.
 */
const gear = (quantity: number, fields = {}): Partial<Project> => ({
  crew: [],
  categories: [
    { id: 'c', name: 'Cameras', items: [{ id: 'i', name: '', quantity, _ownedGearId: 'camera', ...fields }] },
  ],
})

const first = project('a', '2026-02-16', '2026-02-20')

// The first project works from the 16th to the 20th, both included, so a second one from the 20th
// to the 21st shares one day. In "days away" the period with an empty end takes only the 19th,
// which leaves the 20th as the clash.
it.each([
  ['a shared day', project('b', '2026-02-20', '2026-02-21'), [['Nuri Aydin', 1]]],
  ['one after the other', project('b', '2026-02-21', '2026-02-22'), []],
  ['an archived project', project('b', '2026-02-20', '2026-02-21', { archived: true }), []],
  [
    'a day off',
    project('b', '2026-02-19', '2026-02-20', { crewSchedule: { 'b-nuri': { '2026-02-19': 'off' } } }),
    [['Nuri Aydin', 1]],
  ],
  [
    'days away',
    project('b', '2026-02-19', '2026-02-20', {
      crew: [
        {
          id: 'x',
          contactId: 'nuri',
          unavailablePeriods: [{ start: '2026-02-19', end: '' }],
          name: 'Nuri Aydin',
        },
      ],
    }),
    [['Nuri Aydin', 1]],
  ],
  [
    'somebody who comes besides, without days of their own',
    project('b', '2026-02-20', '', { crew: [], temporaryCrew: [{ id: 'x', contactId: 'nuri' }] }),
    [['Nuri Aydin', 1]],
  ],
  [
    'somebody whose contact went into another',
    project('b', '2026-02-20', '', { crew: [{ id: 'x', contactId: 'aydin', name: 'Aydin' }] }),
    [['Nuri Aydin', 1]],
  ],
  [
    'somebody without a contact',
    project('b', '2026-02-16', '', { crew: [{ id: 'x', name: 'Nuri Aydin' }] }),
    [],
  ],
])('finds people who are booked twice: %s', (_, second, expected) => {
  expect(shared(first, second)).toEqual(expected)
})

it.each([
  ['as many as there are', gear(1), []],
  ['one too many', gear(2), [['KOMODO', 2]]],
  ['a canceled row', gear(2, { status: 'canceled' }), []],
  [
    'what a rental house brings in its place',
    gear(2, { providerAssignments: [{ id: 'r', type: 'rental', quantity: 2 }] }),
    [],
  ],
])('finds own gear that is booked twice: %s', (_, second, expected) => {
  // Gear is away on the free weekend between two shooting days.
  const weekend = { excludeWeekendsFromCalendar: true }
  // The 20th is a Friday and the 23rd a Monday. The weekend is not worked, yet the camera stays
  // away from first to last day: 1 + 2 units exceed the two there are on both days, while 1 + 1 do
  // not.
  const one = project('a', '2026-02-20', '2026-02-23', { ...gear(1), ...weekend })
  expect(shared(one, project('b', '2026-02-21', '2026-02-22', second))).toEqual(expected)
})

it.each([
  ['one too many', {}, [['KOMODO', 2]]],
  ['for an own project, which counts it already', { linked_project_id: 'a' }, []],
  ['for a project that asked for it, on which the lender works', { gear_request_project_id: 'a' }, []],
  ['canceled', { status: 'cancelled' as const }, []],
])('finds own gear that is rented out on days when it is needed: %s', (_, fields, expected) => {
  // Two units go out from the 19th to the 22nd, and the shoot needs one until the 20th. That makes
  // three of two on the 19th and 20th; afterwards only the sub-rental asks, which is no clash.
  const subRental = {
    id: 'r',
    start_date: '2026-02-19',
    end_date: '2026-02-22',
    items: [{ id: 'l', gear_id: 'camera', quantity: 2 }],
    ...fields,
  }
  const shoot = project('a', '2026-02-16', '2026-02-20', gear(1))
  const bookings = findDoubleBookings(
    [shoot],
    contacts,
    [{ id: 'camera', label: 'KOMODO', quantity: 2 }],
    [subRental],
  )
  expect(bookings.map(({ name, days }) => [name, days.length])).toEqual(expected)
})
