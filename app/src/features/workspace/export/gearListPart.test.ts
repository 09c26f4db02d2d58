import { expect, it } from 'vitest'
import type { Category, GearItem, Project, ProviderAssignment } from '@/types'
import {
  countRows,
  distinctFileNames,
  divideBySupplier,
  listSuppliers,
  nameOfCategories,
  noProvider,
  withoutCategories,
  withoutSuppliers,
} from './gearListPart'

const uid = 'me'
const from = (type: string, quantity: number, fields: Partial<ProviderAssignment> = {}) =>
  ({ id: `${type}${quantity}`, type, quantity, ...fields }) as ProviderAssignment
const house = (id: string, quantity: number) => from('rental', quantity, { rentalHouseIds: [id] })
const row = (name: string, quantity: number, ...providerAssignments: ProviderAssignment[]): GearItem => ({
  id: name,
  name,
  quantity,
  providerAssignments,
})
const category = (name: string, ...items: GearItem[]): Category => ({ id: name, name, items })

const project: Project = {
  id: 'p',
  name: '',
  categories: [
    category(
      'Camera',
      row('shared by three', 6, house('a', 2), house('b', 1), from('owned_user', 2)),
      row('all from one house', 3, house('a', 1)), // its share is from before more units were needed
      row('two of three are mine', 3, from('owned_user', 2)),
      row('stamped', 1, from('owned_user', 1, { ownerUid: uid })),
    ),
    category('Grip', row('open', 1)),
  ],
  temporaryGear: [category('Day 3', row('for a day', 1, house('b', 1)))],
}
const t = (_: string, text: string) => text

it('lists every supplier once, and what nobody supplies yet; in a part of the list by the same colors', () => {
  const rentalHouses = [
    { id: 'a', name: 'Kranich' },
    { id: 'b', name: 'Halde' },
  ]
  const names = { rentalHouses, currentUserUid: uid, t }
  const suppliers = listSuppliers(project, names)
  expect(suppliers.map(({ name, count }) => `${name} ${count}`)).toEqual([
    'Kranich 2',
    'Halde 2',
    'Owned 3',
    'No provider 3',
  ])
  const part = { ...project, categories: [] }
  expect(listSuppliers(part, names, project)).toEqual([{ ...suppliers[1], count: 1 }])
})

const keys = ['rental_a', 'rental_b', 'owned_user', noProvider]

it.each([
  ['rental_a', ['2 shared by three', '3 all from one house']],
  ['rental_b', ['1 shared by three', '1 for a day']],
  ['owned_user', ['2 shared by three', '2 two of three are mine', '1 stamped']],
  [noProvider, ['1 shared by three', '1 two of three are mine', '1 open']],
])('leaves of a list only what %s supplies', (key, rows) => {
  const part = withoutSuppliers(project, new Set(keys.filter((other) => other !== key)), uid)
  const shown = [...part.categories, ...part.temporaryGear].flatMap(({ items }) => {
    expect(items).not.toEqual([])
    return items.map(({ quantity, name }) => `${quantity} ${name}`)
  })
  expect(shown).toEqual(rows)
  expect(countRows(part)).toBe(rows.length)
})

it('gives each supplier a part with its own units and changes, and nothing of the others', () => {
  const shared = (ofA: number, ofB: number) =>
    row('shared', ofA + ofB, { ...house('a', ofA), customRate: 70 }, { ...house('b', ofB), customRate: 90 })
  const before = { categories: [category('Camera', shared(1, 1))], temporaryGear: [] }
  const list: Project = {
    ...project,
    categories: [category('Camera', shared(1, 3), row('open', 1))],
    temporaryGear: [],
    baseline: { createdAt: '', version: 1, snapshot: before },
  }
  const rentalHouses = [
    { id: 'a', name: 'Kranich' },
    { id: 'b', name: 'Halde' },
  ]
  const suppliers = listSuppliers(list, { rentalHouses, currentUserUid: uid, t })
  const parts = divideBySupplier(list, suppliers, {
    hidden: new Set(),
    uid,
    t,
    hasChanges: true,
    withPrices: true,
  })
  expect(
    parts.map(({ supplier, lists, diff }) => [
      supplier.name,
      ...lists.categories.flatMap(({ items }) => items.map(({ name, quantity }) => `${quantity} ${name}`)),
      diff?.summary.modified,
    ]),
  ).toEqual([
    ['Kranich', '1 shared', 0],
    ['Halde', '3 shared', 1],
    ['No provider', '1 open', 0],
  ])
  expect(JSON.stringify(parts[0]?.lists)).not.toMatch(/"b"|90/)
})

it('leaves a department of the list, with what it had before, and is called by it', () => {
  const lamp = { ...category('Lamps', row('Fresnel', 2)), department: 'lighting' as const }
  const deleted = { ...category('Stands', row('C-stand', 4)), department: 'lighting' as const }
  const list: Project = {
    ...project,
    categories: [category('Camera', row('Body', 1)), category('Lenses', row('50', 1)), lamp],
    temporaryGear: [{ ...category('Lichtpaket', row('Balloon', 1)), dateMode: 'range' }],
    baseline: {
      createdAt: '',
      version: 1,
      snapshot: { categories: [category('Camera', row('Old body', 1)), deleted], temporaryGear: [] },
    },
  }
  const hidden = new Set(['Camera', 'Lenses'])
  const lights = withoutCategories(list, hidden)
  const names = (categories: Category[] = []) => categories.map(({ name }) => name)
  expect(names([...lights.categories, ...lights.temporaryGear])).toEqual(['Lamps', 'Lichtpaket'])
  expect(names(lights.baseline?.snapshot?.categories)).toEqual(['Stands'])
  expect(nameOfCategories(list, hidden, t)).toBe('Lighting')
  expect(nameOfCategories(list, new Set(['Camera', 'Lamps']), t)).toBe('Lenses, Lichtpaket')
  expect(nameOfCategories(list, new Set(['Lichtpaket']), t)).toBe('Camera, Lamps')
  const later = { ...list, temporaryGear: [{ ...lamp, id: 'later' }] }
  expect(nameOfCategories(later, new Set(['Camera']), t)).toBe('Lenses, Lighting')
  expect(nameOfCategories({ ...later, categories: [lamp] }, new Set(['Camera']), t)).toBe('Lamps')
})

it('names the file of each house apart, also where two are called alike', () => {
  expect(distinctFileNames(['Ufer_Halde', 'Ufer_halde', 'Ufer_Nord/Süd', 'Ufer_Halde'])).toEqual([
    'Ufer_Halde',
    'Ufer_halde 2',
    'Ufer_Nord_Süd',
    'Ufer_Halde 3',
  ])
})
