/*
 * Checks what an edit of one row does to the rest of it: the units and rates of its providers, its
 * device link and its category. Most cases go through withItemField, which sends a quantity on to
 * the split and the rates, and a name to the unlinking. The last test reaches the same rates
 * through updateRow, as a camera package does.
 */
import { expect, it } from 'vitest'
import type { Category, GearItem, Project } from '@/types'
import { updateRow } from '../cameras/packageRow'
import { withItemField, withNameOf } from './gearItemOps'
import { moveRowsToDepartment } from './moveRowsToDepartment'

const providers = (...quantities: (number | undefined)[]) =>
  quantities.map((quantity, index) => ({ id: String(index), type: 'rental', quantity }))

// Shares are rounded and the last provider takes the remainder: 2 of 3 units over 6 gives 4, which
// leaves 2. The minimum of one wins over the sum, so [2, 1] over 1 ends as [1, 1]. Several
// providers without units have no proportion to follow and stay as they are, while a single one
// takes the whole quantity.
it.each([
  [[2, 1], 6, [4, 2]],
  [[2, 1], 1, [1, 1]],
  [[1, 1, 1], 2, [1, 1, 1]],
  [[undefined, undefined], 4, [undefined, undefined]],
  [[undefined], 4, [4]],
])('splits providers of %j over a quantity of %i', (before, quantity, after) => {
  const item: GearItem = { id: 'i', name: 'Cable', quantity: 3, providerAssignments: providers(...before) }
  const next = withItemField(item, 'quantity', String(quantity))
  expect(next.quantity).toBe(quantity)
  expect(next.providerAssignments?.map((assignment) => assignment.quantity)).toEqual(after)
})

// Owning 3 of 5 is a limit: needing 6 leaves 3, needing 2 lowers it to 2. Owning all 5 is no
// split, so the units follow to 6.
it.each([
  [3, 6, 3],
  [3, 2, 2],
  [5, 6, 6],
])('has of %i own units among 5, once %i are needed, %i', (own, quantity, after) => {
  const providerAssignments = [{ id: 'o', type: 'owned_user', quantity: own }]
  const next = withItemField(
    { id: 'i', name: 'Battery', quantity: 5, providerAssignments },
    'quantity',
    quantity,
  )
  expect(next.providerAssignments?.[0]?.quantity).toBe(after)
})

it('takes no quantity below one, and lets a renamed row go from its device', () => {
  const item: GearItem = {
    id: 'i',
    name: 'Body',
    quantity: 3,
    deviceLibraryItemId: 'd',
    device_library_item_id: 'd',
  }
  // Infinity falls to 1 instead of being capped at the maximum, because the value must be finite
  // first. Fractions from one upwards pass unrounded.
  expect(
    ['0', 'x', '', 'Infinity', 1.5].map((value) => withItemField(item, 'quantity', value).quantity),
  ).toEqual([1, 1, 1, 1, 1.5])
  // Both spellings of the device id have to go, or the renamed row would still be linked through
  // the other.
  expect(withItemField(item, 'name', 'Bodies')).toEqual({ id: 'i', name: 'Bodies', quantity: 3 })
  expect(withItemField(item, 'details', 'PL').deviceLibraryItemId).toBe('d')
})

it('moves rows into the same categories of another department and leaves the others alone', () => {
  const category = (
    id: string,
    name: string,
    department: Category['department'],
    ...items: string[]
  ): Category => ({
    id,
    name,
    department,
    items: items.map((item) => ({ id: item, name: item, quantity: 1 })),
  })
  const project: Project = {
    id: 'p',
    name: '',
    temporaryGear: [],
    categories: [
      category('1', 'Monitors', undefined, 'a', 'b'),
      category('2', 'Monitors', 'grip', 'c'),
      category('3', 'Cables', 'grip', 'd'),
      category('4', 'Cables', 'lighting', 'e'),
    ],
  }
  // Row e is in lighting already, so three rows count as moved. Row d joins the Cables there,
  // behind e, while a and c come from two Monitors categories and meet in one new one. The emptied
  // categories stay.
  const { project: next, movedCount } = moveRowsToDepartment(project, ['a', 'c', 'd', 'e'], 'lighting')
  expect(movedCount).toBe(3)
  expect(next.categories.map(({ name, items }) => [name, items.map(({ id }) => id).join('')])).toEqual([
    ['Monitors', 'b'],
    ['Monitors', ''],
    ['Cables', ''],
    ['Cables', 'ed'],
    ['Monitors', 'ac'],
  ])
  // With nothing to move, the very same project object comes back.
  expect(moveRowsToDepartment(next, ['e'], 'lighting').project).toBe(next)
})

it('gives a row its old name and device back, and keeps a device that it got meanwhile', () => {
  const typed = { id: 'r', name: 'Brick', quantity: 1 }
  const linked = { ...typed, deviceLibraryItemId: 'brick' }
  // The earlier row had no device, so an equal name is enough to return the item untouched, with
  // its new link.
  expect(withNameOf(linked, typed)).toBe(linked)
  expect(withNameOf(withItemField(linked, 'name', 'Bri'), linked)).toEqual(linked)
})

const offered = { customRate: 300, agreedRate: 300 }

// An offer counts as untouched while both rates are equal: 300 for 3 units becomes 300 × 2 / 3 =
// 200. A typed 280 differs from the agreed 300 and stays, as does any rate whose provider is not a
// rental.
it.each([
  ['what a rental house offered for each', 'rental', offered, { customRate: 200, agreedRate: 200 }],
  ['what somebody typed for the row', 'rental', { ...offered, customRate: 280 }, { customRate: 280 }],
  ['what a colleague agreed to', 'shared_connected_crew', offered, offered],
])('reckons with one unit less by %s', (_, type, price, expected) => {
  const supplier = { id: 'a', type, quantity: 3, ...price }
  const row = { id: 'row', name: 'Camera', quantity: 3, providerAssignments: [supplier] }
  expect(withItemField(row, 'quantity', 2).providerAssignments).toMatchObject([{ quantity: 2, ...expected }])
})

it('pays for a camera that joins those of an offer as for each of them, and no longer once it leaves', () => {
  const need = (quantity: number) => ({
    name: 'Camera',
    category: 'Camera',
    quantity,
    forceQuantity: true,
    cameras: ['A Cam', 'B Cam', 'C Cam'].slice(0, quantity),
  })
  const supplier = { id: 'a', type: 'rental', quantity: 2, ...offered }
  const two = updateRow({ id: 'row', name: 'Camera', quantity: 2, providerAssignments: [supplier] }, need(2))
  const three = updateRow(two, need(3))
  // The rate grows by units, 300 × 3 / 2 = 450, and the way back gives 450 × 2 / 3 = 300.
  expect(three.providerAssignments).toMatchObject([{ quantity: 3, customRate: 450 }])
  expect(updateRow(three, need(2)).providerAssignments).toMatchObject([{ quantity: 2, customRate: 300 }])
})
