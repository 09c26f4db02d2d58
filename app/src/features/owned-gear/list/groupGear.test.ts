/*
 * Checks the order in which `groupGear` puts items, and the sums that `replacementOf` and
 * `worthOf` make of their values. The three items of `register` serve both.
 */
import { expect, it } from 'vitest'
import { valueOfRow } from '@/data/insurance'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { replacementOf, worthOf } from './gearFilter'
import { type GearOrder, groupGear } from './groupGear'

/**
 * The title is the id, so the expected strings show the order by name directly.
 */
const item = (id: string, fields: Partial<ListedGear>) =>
  ({ id, __title: id, __category: '', __weightKg: 0, ...fields }) as ListedGear

/**
 * `none` has a zero value, a date that can't be parsed and no category, so it comes last in every
 * order except the one by name.
 */
const register = [
  item('cheap', { replacement_value: 10, __category: 'lenses', purchase_dates: ['', '2024-01-01'] }),
  item('none', { replacement_value: 0, purchase_date: 'spring' }),
  item('dear', { replacement_value: 99, __category: 'cameras', purchase_date: '2025-01-01' }),
]

it.each([
  [{ by: 'replacementValue', isDescending: false }, 'cheap dear none'],
  [{ by: 'replacementValue', isDescending: true }, 'dear cheap none'],
  [{ by: 'purchaseDate', isDescending: true }, 'dear cheap none'],
  [{ by: 'name', isDescending: true }, 'none dear cheap'],
  [{ by: 'category', isDescending: false }, 'dear cheap none'],
] satisfies [GearOrder, string][])('sorts by %o, what has no value last', (order, expected) => {
  // Groups are flattened, so this compares their order and the order inside them, but not their
  // titles.
  const groups = groupGear(register, order, (slug) => slug)
  expect(groups.flatMap(({ entries }) => entries.map(({ id }) => id)).join(' ')).toBe(expected)
})

it('counts a value that stands in the library alone, as the page about insurance does', () => {
  // The item has no value of its own: 2 units at 500 from the library make 1000 in both places.
  const __device = { id: 'rig', name: 'Rig', stockValue: 500 }
  const rigs = item('rigs', { deviceLibraryItemId: 'rig', __device, quantity: 2 })
  const row = { kind: 'item', id: 'rigs', item: rigs, units: 2, policies: [] } as const
  expect([replacementOf(rigs), valueOfRow(row, new Map([['rig', __device]]))]).toEqual([1000, 1000])
})

it('adds no lost gear to what the rest would cost', () => {
  const [cheap, , dear] = register as [ListedGear, ListedGear, ListedGear]
  const lost = { ...dear, status: 'lost' }
  // Beside the cheap item the lost one adds nothing, which gives 10; alone it counts with its 99.
  expect([worthOf([cheap, lost]), worthOf([lost])]).toEqual([replacementOf(cheap), replacementOf(dear)])
  // The groups of a list add up to the whole.
  expect(worthOf([lost], [cheap, lost])).toBe(0)
})
