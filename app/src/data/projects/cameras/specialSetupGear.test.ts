/*
 * Takes one setup through its life on the gear list: mirrored, mirrored again with other numbers,
 * linked, resized and removed. The project and setup at the top are shared by the cases, which
 * derive changed copies from them.
 */
import { expect, it } from 'vitest'
import type { Project, SpecialSetup } from '@/types'
import { changeRows } from '../gear-list/rowEdits'
import {
  linkSpecialSetupGear,
  mirrorSpecialSetupGear,
  removeOrphanSetupRows,
  setLinkedRowQuantity,
} from './specialSetupGear'

/**
 * The entry with a blank name must not become a row, and the cable without a quantity must count
 * as one.
 */
const setup: SpecialSetup = {
  id: 's',
  name: 'Car Rig',
  items: [{ id: 'e1', name: 'Suction cup', quantity: 4 }],
  gearItems: [{ id: 'e2', name: ' ' }],
  cables: [{ id: 'e3', name: 'Long BNC' }],
}

const project: Project = {
  id: 'p',
  name: '',
  categories: [],
  temporaryGear: [],
  settings: { cameraPackages: [{ id: 'a', specialSetups: [setup] }] },
}

it('mirrors a setup once, and follows its quantities', () => {
  const mirrored = mirrorSpecialSetupGear({ project, setup, cameraLetter: 'A' })
  expect(mirrored.categories).toMatchObject([
    {
      name: 'A Cam - Car Rig',
      items: [
        { name: 'Suction cup', quantity: 4, source: 'special-setup', cameraAssignment: 'A Cam' },
        { name: 'Long BNC', quantity: 1 },
      ],
    },
  ])
  const changed = { ...setup, items: [{ id: 'e1', name: 'Suction cup', quantity: 6 }] }
  const again = mirrorSpecialSetupGear({ project: mirrored, setup: changed, cameraLetter: 'A' })
  // The ids must survive the second mirroring, since links from a setup point to them.
  expect(again.categories[0]?.items.map(({ id, quantity }) => ({ id, quantity }))).toEqual([
    { id: mirrored.categories[0]?.items[0]?.id, quantity: 6 },
    { id: mirrored.categories[0]?.items[1]?.id, quantity: 1 },
  ])
})

it('links rows to their setup and removes them only when no setup carries them', () => {
  const linked = linkSpecialSetupGear({ project, setup, cameraLetter: 'A' })
  const [category] = linked.categories
  const rowId = category?.items[0]?.id as string
  // Name and quantity leave the entry once it is linked, because the row holds them from then on.
  expect(linked.settings?.cameraPackages?.[0]?.specialSetups?.[0]?.items).toEqual([
    { id: 'e1', linkedItemId: rowId, quantityOverride: null, notes: '' },
  ])
  // The setup still links to this row, so nothing is removed and the very same project object
  // comes back.
  expect(removeOrphanSetupRows({ project: linked, linkedItemIds: [rowId] })).toBe(linked)

  const offer = { id: 'r', type: 'rental', quantity: 4, customRate: 40, agreedRate: 40 }
  const { project: larger, applied } = setLinkedRowQuantity({
    project: changeRows(linked, new Set([rowId]), (row) => ({ ...row, providerAssignments: [offer] })),
    linkedItemId: rowId,
    quantity: 8,
  })
  expect(applied).toBe(true)
  // Twice the units cost twice as much: 4 for 40 become 8 for 80.
  expect(larger.categories[0]?.items[0]).toMatchObject({
    quantity: 8,
    providerAssignments: [{ quantity: 8, customRate: 80 }],
  })

  const own = { id: 'own', name: 'Tape', quantity: 1 }
  const unused: Project = {
    ...linked,
    settings: {},
    categories: [
      ...linked.categories,
      { id: 'empty', name: 'Empty', items: [] },
      { id: 'c', name: 'Own', items: [own] },
    ],
  }
  // The typed row is among the ids on purpose: it stays because it was not mirrored from a setup.
  // The category "empty" stays because it was empty before.
  const ids = [...(category?.items ?? []), own].map(({ id }) => id)
  expect(
    removeOrphanSetupRows({ project: unused, linkedItemIds: ids }).categories.map(({ id }) => id),
  ).toEqual(['empty', 'c'])
  expect(setLinkedRowQuantity({ project: unused, linkedItemId: 'own', quantity: 8 })).toEqual({
    project: unused,
    applied: false,
  })
})
