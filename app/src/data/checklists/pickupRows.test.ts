import { expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'
import { returnRowsOf } from './gearOwnership'
import { pickupGroupsOf, withPicked, withPickedUp } from './pickupRows'

const ticked = (id: string, quantity = 1) => ({ id, name: id.split(':')[0] ?? '', quantity })

it('lists what one house hands over, by category, and how much of it is there', () => {
  const from = (house: string, quantity: number) => ({
    id: `${house}${quantity}`,
    type: 'rental',
    quantity,
    rentalHouseIds: [house],
  })
  const row = (name: string, quantity: number, ...providerAssignments: ReturnType<typeof from>[]) => ({
    id: name,
    name,
    quantity,
    providerAssignments,
  })
  const project = {
    categories: [
      { id: 'c', name: 'Camera', items: [row('Body', 2, from('k', 2)), row('Lens', 1, from('h', 1))] },
      { id: 'p', name: 'Power', items: [row('Battery', 8, from('k', 5), from('h', 3))] },
    ],
    temporaryGear: [],
    pickupLists: { k: withPicked(withPicked(undefined, ticked('Body:before'), 2), ticked('Battery:k5'), 9) },
  } as unknown as Project
  const shown = pickupGroupsOf(project, 'k').map(
    ({ category: { name }, rows }) =>
      `${name}: ${rows.map((one) => `${one.here} of ${one.quantity} ${one.name}`).join()}`,
  )
  // The list may ask for less by now than somebody has ticked off.
  expect(shown).toEqual(['Camera: 2 of 2 Body', 'Power: 5 of 5 Battery'])
})

it('keeps what a phone has ticked off at the pickup that hears of the return only afterwards', () => {
  const common = { id: 'p', name: 'Kaltes Ufer', categories: [], temporaryGear: [] } as unknown as Project
  const pickupLists = { k: withPicked(undefined, ticked('Body:k2'), 2) }
  const returnLists = { rental: { items: [{ id: 'Body:k2', condition: 'missing' as const }] } }
  const sides = { mine: { ...common, pickupLists }, theirs: { ...common, returnLists } as Project }
  expect(mergeVersions(projects, { common, ...sides }).record).toMatchObject({ pickupLists, returnLists })
})

it('asks nobody which is right where two people have counted the same stands', () => {
  const common = { id: 'p', name: 'Kaltes Ufer', categories: [], temporaryGear: [] } as unknown as Project
  const counted = (here: number): Project => ({
    ...common,
    pickupLists: { k: withPicked(undefined, ticked('Stand:k', 3), here) },
  })
  const merged = mergeVersions(projects, { common, mine: counted(2), theirs: counted(3) })
  expect(merged).toMatchObject({ record: counted(3), refused: [] })
})

it('asks for all that was picked up, also once a camera that broke has left the gear list', () => {
  const rental = { id: 'k', type: 'rental', quantity: 1, rentalHouseIds: ['kranich'] }
  const body = { id: 'Body', name: 'Body', quantity: 1, providerAssignments: [rental] }
  const categories = [{ id: 'c', name: 'Camera', items: [body] }]
  const picked = (id: string, here: number) => ({ ...ticked(id), here })
  const pickupLists = {
    kranich: {
      items: [
        picked('Body:k', 2),
        picked('Body:before', 1),
        picked('Brick:k', 6),
        picked('Lens:k', 0),
        { id: 'Old:k', here: 1 },
      ],
    },
  }
  const rows = withPickedUp(returnRowsOf({ categories }), { pickupLists })
  expect(rows.map(({ quantity, name, houseId }) => `${quantity} ${name} to ${houseId}`)).toEqual([
    '2 Body to kranich',
    '6 Brick to kranich',
  ])
})

it.each([
  ['as it was', 3, 2],
  ['down to what came', 2, 2],
  ['up, as more came later', 5, 4],
])('asks for no stand back that never came, with the gear list %s', (_, quantity, expected) => {
  const rental = { id: 'k', type: 'rental', quantity, rentalHouseIds: ['kranich'] }
  const stand = { id: 'Stand', name: 'Stand', quantity, providerAssignments: [rental] }
  const pickupLists = { kranich: withPicked(undefined, ticked('Stand:k', 3), 2) }
  const rows = withPickedUp(returnRowsOf({ categories: [{ id: 'c', name: 'Grip', items: [stand] }] }), {
    pickupLists,
  })
  expect(rows).toMatchObject([{ name: 'Stand', quantity: expected }])
})
