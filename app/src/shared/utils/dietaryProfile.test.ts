import { expect, it } from 'vitest'
import { aggregateDietaryProfiles } from './dietaryProfile'

it('counts diets, names allergies, and keeps typed words apart from presets', () => {
  const summary = aggregateDietaryProfiles([
    { name: 'Ivo', dietary: { diets: ['vegan', 'raw'], allergies: ['Nüsse'] } },
    { name: ' Nuri ', dietary: { diets: ['Vegetarisch', 'paleo'], allergies: ['treeNuts'] } },
    { name: ' ', dietary: { diets: ['VEGAN'], allergies: ['kiwi', 'egg'] } },
    { name: 'Pit', dietary: { diets: [], notes: ' eats late ' } },
    { name: 'Oona', dietary: { diets: [' '], notes: '' } },
    { name: 'Knut' },
  ])
  expect(summary.diets.map(({ key, count }) => `${key} ${count}`)).toEqual([
    'vegetarian 1',
    'vegan 2',
    'paleo 1',
    'raw 1',
  ])
  expect(summary.allergies.map(({ key, count, names }) => [key, count, ...names])).toEqual([
    ['treeNuts', 2, 'Ivo', 'Nuri'],
    ['egg', 1],
    ['kiwi', 1],
  ])
  expect(summary.notes).toEqual([{ name: 'Pit', note: 'eats late' }])
  expect(summary.totalWithProfile).toBe(4)
  expect(aggregateDietaryProfiles(null).totalWithProfile).toBe(0)
})
