import { expect, it } from 'vitest'
import { groupImportedRows, parseGearListCsv } from '@/data/import'
import type { Project } from '@/types'
import { withImportedGear } from './importGearList'

it('puts the rows of a table into the categories that are there, by any of their names', () => {
  const table = groupImportedRows(
    parseGearListCsv(
      'Menge;Bezeichnung;Kategorie\n2;Body;Kamera\n3;Akku;strom\n1;Fox;Tiere\n4;SkyPanel;Licht\n1;Gaffer tape;',
    ),
  )
  const project: Project = {
    id: 'p',
    name: '',
    temporaryGear: [],
    categories: [{ id: 'c', name: 'Camera', items: [{ id: 'i', name: 'Old', quantity: 1 }] }],
  }
  const german: Record<string, string> = { Camera: 'Kamera', Power: 'Strom' }
  const { categories } = withImportedGear(project, table, {
    showCategory: (name) => german[name] ?? name,
    makeItem: (item) => ({ id: item.name, ...item }),
  })
  expect(categories.map(({ name, department, items }) => [name, department, items.length])).toEqual([
    ['Camera', undefined, 2],
    ['Power', undefined, 1],
    ['Consumables', undefined, 1],
    ['Tiere', undefined, 1],
    ['Licht', 'lighting', 1],
  ])
})
