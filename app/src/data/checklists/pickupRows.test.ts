import { expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'
import { pickupGroupsOf, withPicked } from './pickupRows'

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
    pickupLists: { k: withPicked(withPicked(undefined, 'Body:k2', 2), 'Battery:k5', 9) },
  } as unknown as Project
  const shown = pickupGroupsOf(project, 'k').map(
    ({ name, rows }) => `${name}: ${rows.map((one) => `${one.here} of ${one.quantity} ${one.name}`).join()}`,
  )
  // The list may ask for less by now than somebody has ticked off.
  expect(shown).toEqual(['Camera: 2 of 2 Body', 'Power: 5 of 5 Battery'])
})

it('keeps what a phone has ticked off at the pickup that hears of the return only afterwards', () => {
  const common = { id: 'p', name: 'Kaltes Ufer', categories: [], temporaryGear: [] } as unknown as Project
  const pickupLists = { k: withPicked(undefined, 'Body:k2', 2) }
  const returnLists = { rental: { items: [{ id: 'Body:k2', condition: 'missing' as const }] } }
  const sides = { mine: { ...common, pickupLists }, theirs: { ...common, returnLists } as Project }
  expect(mergeVersions(projects, { common, ...sides }).record).toMatchObject({ pickupLists, returnLists })
})
