import { expect, it } from 'vitest'
import { findDuplicateGearItems } from './duplicateDetector'

it('finds the same and similar names, never other sizes of one thing', () => {
  const names = ['Gaffer Tapes Black', 'gaffer-tape, black', 'Prime 35mm', '···']
  const items = names.map((name, index) => ({ id: String(index), name, quantity: 1 }))
  const categories = [{ id: 'c', name: 'Consumables', items }]
  const find = (name: string, options?: object) =>
    findDuplicateGearItems(name, categories, options).map(({ itemId, matchType }) => `${itemId} ${matchType}`)
  expect(find('Gaffer Tape Black')).toEqual(['1 exact', '0 fuzzy'])
  expect(find('Gaffer Tape Black', { excludeItemId: '1' })).toEqual(['0 fuzzy'])
  expect(find('Prime 25mm')).toEqual([])
  expect(find('···')).toEqual([])
})
