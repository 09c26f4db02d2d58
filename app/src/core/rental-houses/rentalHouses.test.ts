import { expect, it } from 'vitest'
import { createProject, findProject } from '@/core/projects'
import { getRecord, getRecords, takeBack } from '@/core/records'
import { resolveProviderDisplayName } from '@/data/projects'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { statusOfOrder } from '@/data/rental'
import { houseDirectory } from '@/data/rental-houses'
import { addRentalHouse, deleteRentalHouse, findHouseUses, starRentalHouse, tidyRentalHouses } from '.'

const [known] = houseDirectory

function projectFrom(house: string) {
  const items = [
    {
      id: 'row',
      name: 'Dolly',
      quantity: 1,
      providerAssignments: [{ id: 'a', type: 'rental', rentalHouseIds: [house] }],
    },
  ]
  return createProject({ name: 'Film', categories: [{ id: 'c', name: 'Grip', items }] }).id
}
const supplierIn = (project: string) =>
  resolveProviderDisplayName(findProject(project)?.categories[0]?.items[0]?.providerAssignments?.[0], {
    rentalHouses: getRecords(userRentalHouses),
    t: (_, text) => text,
  })

it('gives the rows of a deleted house to another one, also of the directory, until that is taken back', () => {
  const house = addRentalHouse({ name: 'Kranich' })
  const project = projectFrom(house.id)
  expect(findHouseUses(house.id)).toMatchObject([{ id: project }])
  const changes = deleteRentalHouse(house.id, known)
  expect([supplierIn(project), getRecord(userRentalHouses, house.id)]).toEqual([known?.name, undefined])
  takeBack(changes)
  expect(supplierIn(project)).toBe('Kranich')
  // Without another one the rows keep the name, which nothing else says any more.
  deleteRentalHouse(house.id)
  expect(supplierIn(project)).toBe('Kranich')
})

it('leads what was picked up and ordered at a house to the one that took over', () => {
  const [house, successor] = ['Kranich', 'Kranich Verleih'].map((name) => addRentalHouse({ name }))
  if (!house || !successor) throw new Error('No houses')
  const kept = {
    providerPickupAppointments: { [house.id]: { returnAt: '2027-01-04T17:00' } },
    houseOrders: { [house.id]: { steps: [{ id: 's', status: 'picked_up', at: '2027-01-02T08:00:00Z' }] } },
    // Nothing else names the house once its gear has left the list.
    pickupLists: { [house.id]: { items: [{ id: 'row:a', name: 'Dolly', here: 1 }] } },
  } as const
  const { id } = createProject({ name: 'Film', ...kept } as never)
  deleteRentalHouse(house.id, successor)
  const project = findProject(id)
  for (const field of ['providerPickupAppointments', 'houseOrders', 'pickupLists'] as const)
    expect(project?.[field], field).toEqual({ [successor.id]: Object.values(kept[field])[0] })
})

it('joins what was picked up and ordered at two houses that turn out to be one', () => {
  const [house, successor] = ['Kranich', 'Kranich Verleih'].map((name) => addRentalHouse({ name }))
  if (!house || !successor) throw new Error('No houses')
  const step = (status: string, day: number) => ({ id: status, status, at: `2027-01-0${day}T08:00:00Z` })
  const picked = (name: string) => ({ items: [{ id: `row:${name}`, name, here: 1 }] })
  const { id } = createProject({
    name: 'Film',
    houseOrders: {
      [house.id]: { steps: [step('picked_up', 2)] },
      [successor.id]: { steps: [step('quoted', 1)] },
    },
    pickupLists: { [house.id]: picked('Dolly'), [successor.id]: picked('Crane') },
  } as never)
  deleteRentalHouse(house.id, successor)
  const { houseOrders, pickupLists } = findProject(id) ?? {}
  expect(Object.keys({ ...houseOrders, ...pickupLists })).toEqual([successor.id])
  expect(statusOfOrder(houseOrders?.[successor.id])).toBe('picked_up')
  expect(pickupLists?.[successor.id]?.items.map(({ name }) => name)).toEqual(['Crane', 'Dolly'])
})

it.each([
  ['cancelled', ['quoted', 'cancelled']],
  ['returned', ['quoted', 'picked_up', 'returned']],
])(
  'keeps gear out that one of two joined houses has handed over, though the other order was %s',
  (_, other) => {
    const [house, successor] = ['Möwe', 'Möwe Verleih'].map((name) => addRentalHouse({ name }))
    if (!house || !successor) throw new Error('No houses')
    const order = (statuses: string[], day: number) => ({
      steps: statuses.map((status, place) => ({
        id: `${day}${status}`,
        status,
        place,
        at: `2027-01-${day + place}T08:00:00Z`,
      })),
    })
    const { id } = createProject({
      name: 'Film',
      houseOrders: { [house.id]: order(['quoted', 'picked_up'], 12), [successor.id]: order(other, 14) },
    } as never)
    deleteRentalHouse(house.id, successor)
    expect(statusOfOrder(findProject(id)?.houseOrders?.[successor.id])).toBe('picked_up')
  },
)

it('stores a house of the directory with its id once somebody stars it, and joins equal ones', () => {
  if (known) starRentalHouse(known)
  expect(getRecord(userRentalHouses, known?.id ?? '')).toMatchObject({ favorite: true, is_global: true })
  const older = addRentalHouse({ name: 'Mole', phone: '030 1' })
  const newer = addRentalHouse({ name: 'mole' })
  const project = projectFrom(newer.id)
  tidyRentalHouses()
  expect(getRecord(userRentalHouses, newer.id)).toBeUndefined()
  expect(findHouseUses(older.id)).toMatchObject([{ id: project }])
  expect(tidyRentalHouses()).toEqual([])
})
