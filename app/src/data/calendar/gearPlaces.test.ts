/*
 * Checks where own gear is on a day, which bookings it has and how many units are taken, when
 * projects and sub-rentals overlap. One project and one sub-rental of the same monitor serve all
 * tests, and each case changes status, dates or the link between the two. Much rests on their
 * difference: the project lists three units, the sub-rental four.
 */
import { expect, it } from 'vitest'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import type { Project } from '@/types'
import { countTakenUnits, findGearPlaces, listDeviceUses, listGearBookings } from '.'

/**
 * Two rows of the same monitor, with one and two units, so that a sum of three can't be mistaken
 * for either row.
 */
const project: Project = {
  id: 'kaltes-ufer',
  name: 'Kaltes Ufer',
  temporaryGear: [],
  categories: [
    {
      id: 'c',
      name: 'Monitors',
      items: [1, 2].map((quantity) => ({ id: `${quantity}`, name: '', quantity, _ownedGearId: 'monitor' })),
    },
  ],
  shootSchedule: {
    prepPeriods: [],
    shootingPeriods: [{ start: '2026-03-10', end: '2026-03-12' }],
    returnDays: [],
  },
}
const rental = (status: RentalTransaction['status'], end_date: string): RentalTransaction => ({
  id: 'tidenhub',
  status,
  start_date: '2026-03-01',
  end_date,
  items: [{ id: 'l', gear_id: 'monitor', quantity: 4 }],
})

// Expected are kind, units, days from the asked day until the gear is due, and whether it is late.
// An end on the 18th, seen on the 20th, gives -2 and late; a `return_at` on the 20th itself gives
// 0 and not late, though the end date has passed.
it.each([
  ['a project, whose rows add up', '2026-03-11', [], [['project', 3, 1, false]]],
  ['nowhere before it begins', '2026-03-09', [], undefined],
  ['at the renter', '2026-03-20', [rental('active', '2026-03-21')], [['rental', 4, 1, false]]],
  ['still there, late', '2026-03-20', [rental('active', '2026-03-18')], [['rental', 4, -2, true]]],
  [
    'still there, as it comes back in the morning after',
    '2026-03-20',
    [{ ...rental('active', '2026-03-19'), return_at: '2026-03-20T09:00' }],
    [['rental', 4, 0, false]],
  ],
  [
    'with a project that has taken one off its list since',
    '2026-03-11',
    [{ ...rental('active', '2026-03-12'), linked_project_id: project.id }],
    [
      ['project', 3, 1, false],
      ['rental', 1, 1, false],
    ],
  ],
  [
    'handed over on the evening before its own project begins',
    '2026-03-09',
    [{ ...rental('active', '2026-03-12'), start_date: '2026-03-10', linked_project_id: project.id }],
    [['rental', 4, 3, false]],
  ],
  [
    'not back from its own project',
    '2026-03-13',
    [{ ...rental('active', '2026-03-12'), linked_project_id: project.id }],
    [['rental', 4, -1, true]],
  ],
  ['back', '2026-03-20', [rental('returned', '2026-03-21')], undefined],
  ['only asked for', '2026-03-20', [rental('requested', '2026-03-21')], undefined],
] as const)('knows where gear is: %s', (_, day, rentals, expected) => {
  // A date without a time is parsed as midnight UTC, so the division gives a whole number of days
  // since 1970, which `until` is counted in too.
  const today = Date.parse(day) / 86_400_000
  const places = findGearPlaces([project], rentals, day).get('monitor')
  expect(places?.map(({ kind, units, until, isLate }) => [kind, units, until - today, isLate])).toEqual(
    expected,
  )
})

it('has gear back once the return of its own project is finalized', () => {
  const out = { ...rental('active', '2026-03-12'), linked_project_id: project.id }
  // The 13th is the day after both the project and the sub-rental end. Until the return is
  // finalized all four units are still out; afterwards the three listed ones are back and 4 - 3 =
  // 1 remains.
  const placesOf = (isFinalized: boolean) =>
    findGearPlaces([{ ...project, returnLists: { owned: { items: [], isFinalized } } }], [out], '2026-03-13')
  expect(placesOf(false).get('monitor')).toHaveLength(1)
  // One monitor has left the list while it was out: the return of the project knows nothing of it.
  expect(
    placesOf(true)
      .get('monitor')
      ?.map(({ units }) => units),
  ).toEqual([1])
})

it('lists the bookings of an item, those in a row as one', () => {
  const item = { id: 'monitor', label: 'Cine 7' }
  // Both have the same id and start; the cancelled one must leave no booking. The project's three
  // days become one booking of 1 + 2 units.
  const rentals = [rental('active', '2026-03-02'), rental('cancelled', '2026-03-05')]
  expect(
    listGearBookings(item, [project], rentals).map((booking) => [
      booking.startDate,
      booking.endDate,
      booking.quantity,
    ]),
  ).toEqual([
    ['2026-03-01', '2026-03-02', 4],
    ['2026-03-10', '2026-03-12', 3],
  ])
})

it('counts once what a lender rents to a project of their own', () => {
  const lent = { ...rental('active', '2026-03-12'), gear_request_project_id: project.id }
  const days = { periods: [{ start: '2026-03-11', end: '2026-03-11' }] }
  // Three, not 3 + 4 = 7: the lent monitors are the ones on the project's list already.
  expect(countTakenUnits([project], [lent], days).get('monitor')).toBe(3)
  // Whoever plans for either side of the loan must not find the units taken by the other side, so
  // nothing is left to count.
  for (const plannedFor of [project.id, lent.id])
    expect(countTakenUnits([project], [lent], { ...days, plannedFor }).get('monitor')).toBeUndefined()
  expect(findGearPlaces([project], [lent], '2026-03-11').get('monitor')).toHaveLength(1)
})

it('lists for a device the projects that plan with it and the renters of all own units, each once', () => {
  // This row names the device of the library and no own item, so the project counts as planning
  // with it whoever supplies it.
  const items = [{ id: 'm', name: 'Monitor', quantity: 1, deviceLibraryItemId: 'cine' }]
  const planned = { ...project, categories: [{ id: 'c', name: 'Monitors', items }] }
  // Two own items of that device on one sub-rental must give one use with 1 + 1 units, not two
  // uses.
  const lines = ['monitor', 'spare'].map((gear_id) => ({ id: gear_id, gear_id, quantity: 1 }))
  const uses = listDeviceUses(
    'cine',
    ['monitor', 'spare'],
    [planned],
    [{ ...rental('accepted', '2026-03-02'), items: lines }],
  )
  // `first` and `last` are both included, hence the + 1: the 10th to the 12th are three days, the
  // 1st to the 2nd two.
  expect(uses.map(({ id, units, first, last }) => [id, units, last - first + 1])).toEqual([
    ['kaltes-ufer', 1, 3],
    ['tidenhub', 2, 2],
  ])
})
