import { expect, it } from 'vitest'
import type { GearItem } from '@/types'
import { chooseProvider, giveToProvider, withoutProvider } from './chooseProvider'

const row = (quantity: number, ...shares: [house: string, units?: number][]): GearItem => ({
  id: 'i',
  name: 'Cable',
  quantity,
  providerAssignments: shares.map(([house, units]) => ({
    id: house,
    type: 'rental',
    rentalHouseIds: [house],
    ...(units && { quantity: units }),
  })),
})
const shares = ({ providerAssignments }: GearItem) =>
  providerAssignments?.map(({ rentalHouseIds, quantity }) => `${rentalHouseIds?.[0]} ${quantity}`).join(', ')

it.each([
  ['the first supplies all', row(4), 'new 4'],
  ['a single unit changes hands', row(1, ['a', 1]), 'new 1'],
  ['the newcomer takes one of the largest share', row(4, ['a', 1], ['b', 3]), 'a 1, b 2, new 1'],
  ['the newcomer takes what nobody supplies', row(5, ['a', 2]), 'a 2, new 3'],
  ['who is there already stays as they are', row(4, ['new', 2]), 'new 2'],
])('%s', (_, item, result) => {
  const next = chooseProvider(item, { type: 'rental', rentalHouseIds: ['new'] }, () => 'red', {})
  expect(shares(next)).toBe(result)
})

it('gives all units to the provider of many rows', () => {
  const give = (item: GearItem) =>
    giveToProvider(item, { type: 'rental', rentalHouseIds: ['new'] }, () => 'red', {})
  expect(shares(give(row(4, ['a', 1], ['b', 3])))).toBe('new 4')
  const same = row(4, ['new', 4])
  expect(give(same)).toBe(same)
})

it('leaves all units to the last provider', () => {
  expect(shares(withoutProvider(row(4, ['a', 1], ['b', 3]), 'b'))).toBe('a 4')
})

it('leaves a row with its house where the own item is out of service', () => {
  const rented = { id: 'r', type: 'rental', rentalHouseIds: ['h'] }
  const row = { id: 'i', name: 'Velden 50', quantity: 1, providerAssignments: [rented] }
  const ownedGear = [{ id: 'g', label: 'Velden 50', status: 'maintenance' }]
  for (const give of [chooseProvider, giveToProvider])
    expect(give(row, { type: 'owned' }, () => 'red', { ownedGear })).toBe(row)
})
