/*
 * Checks which rows count as supplied by one house when the search starts from a given row.
 */
import { expect, it } from 'vitest'
import type { Category, GearItem } from '@/types'
import { rowsFromProvider } from './rowsFromProvider'

const from = (...houses: string[]) =>
  houses.map((id) => ({ id, type: 'rental', quantity: 1, rentalHouseIds: [id] }))
const row = (id: string, ...houses: string[]): GearItem => ({
  id,
  name: id,
  quantity: 1,
  providerAssignments: from(...houses),
})
const category = (id: string, items: GearItem[], more: Partial<Category> = {}) => ({
  id,
  name: id,
  items,
  ...more,
})

it('finds the rows of a house in one department, also those that it shares', () => {
  const project = {
    categories: [
      category('Camera', [row('body', 'north'), row('plate', 'south')]),
      category('Lamps', [row('panel', 'north')], { department: 'lighting' }),
      category('Lenses', [row('zoom', 'north', 'south'), { ...row('cart', 'north'), _ttSyncKey: 'cart' }]),
    ],
    temporaryGear: [category('Crane', [row('crane', 'north')])],
  }
  const find = (itemId: string) => rowsFromProvider(project, itemId, from('north')[0] as never, null)
  // 'plate' comes from south alone and 'cart' carries a _ttSyncKey, so both drop out; 'zoom' stays
  // because one matching assignment is enough.
  expect(find('body')).toEqual(['body', 'zoom'])
  expect(find('panel')).toEqual(['panel'])
  // No category holds 'crane', so the search runs over the temporary gear and leaves out the north
  // rows of the permanent list.
  expect(find('crane')).toEqual(['crane'])
})
