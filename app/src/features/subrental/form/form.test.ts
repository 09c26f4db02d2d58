/*
 * Tests the rules of the form without drawing it: edits of lines and groups, the agreed price, and
 * the faults that refuse a sub-rental. The edits are plain functions from the present lines to new
 * ones, so each test applies them to the same small list and compares the result. None of them
 * changes that list in place, which is why the tests can share it.
 */
import { expect, it } from 'vitest'
import type { RentalTransactionItem } from '@/data/records/rentalTransactions'
import {
  addGroup,
  addLines,
  changeGroup,
  dragged,
  type Head,
  type Lines,
  type LinesEdit,
  moveGroup,
  regrouped,
  removeGroup,
  removeLines,
} from './lineEdits'
import { faultsOf, fieldsWithFaults } from './steps'
import { totalsOf, valuesOf, withAgreedPrice, withOtherTax } from './subrentalValues'

/**
 * Only the first line has a gear_id, so only that one can be counted up. The third stands without
 * a group.
 */
const lines: Lines = {
  categories: [
    { id: 'c', name: 'Camera' },
    { id: 'l', name: 'Lenses' },
  ],
  items: [
    { id: '1', gear_id: 'tarn', quantity: 1, categoryId: 'c' },
    { id: '2', name: 'Velden', categoryId: 'l' },
    { id: '3', name: 'Cables' },
  ],
}

/**
 * An edit may return only items or only categories. Spreading it over what was there keeps the
 * other, and each edit sees the result of the one before.
 */
function edited(start: Lines, ...edits: LinesEdit[]): Lines {
  let now = start
  for (const edit of edits) now = { ...now, ...edit(now) }
  return now
}

it('adds gear to its group, or one more of what stands there', () => {
  const added = addLines([
    { gear_id: 'tarn', quantity: 2, group: 'Camera' },
    { gear_id: 'bat', name: 'V-Mount', group: 'Power' },
  ])(lines)
  // 1 and 2 make 3, as the same gear stands in Camera already. The battery finds no match and
  // becomes the fourth line, in a new group whose id is generated and so has to be read from the
  // result.
  expect(added.items?.[0]).toMatchObject({ quantity: 3 })
  expect(added.categories?.[2]).toMatchObject({ name: 'Power', id: added.items?.[3]?.categoryId })
  expect(removeLines(['2'])(lines).categories).toEqual([{ id: 'c', name: 'Camera' }])
})

it('keeps an own group with its note until somebody removes it, and never loses its lines', () => {
  const grouped = edited(
    lines,
    addGroup({ id: 'g', name: 'New group' }),
    changeGroup('g', { name: 'Grip', notes: 'Second van' }),
    changeGroup('l', { notes: 'Fragile' }),
    removeLines(['1', '2']),
    addLines([{ name: 'Dolly' }], 'g'),
  )
  // Camera went with its last line. Lenses lost its last line too but has a note, and the own
  // group was there before it had any line.
  expect(grouped.categories).toEqual([
    { id: 'l', name: 'Lenses', notes: 'Fragile' },
    { id: 'g', name: 'Grip', notes: 'Second van' },
  ])
  // Removing a group leaves its lines alone: Dolly still carries the id of the group, which no
  // longer leads anywhere.
  const without = edited(grouped, removeGroup('l'), removeGroup('g'))
  expect(without).toMatchObject({ categories: [], items: [{ name: 'Cables' }, { name: 'Dolly' }] })
})

it('counts gear up that stands without a group, as its own was deleted', () => {
  // The first line keeps the categoryId 'c', but no such group is left, so it counts as ungrouped
  // and matches the gear added without a group.
  const { items } = edited(lines, removeGroup('c'), addLines([{ gear_id: 'tarn' }]))
  expect(items).toMatchObject([{ id: '1', quantity: 2 }, { id: '2' }, { id: '3' }])
})

it('puts a dragged line into the group below whose head it comes to rest', () => {
  const [camera, lens, cables] = lines.items as [
    RentalTransactionItem,
    RentalTransactionItem,
    RentalTransactionItem,
  ]
  const [c, l, none] = ['c', 'l', null].map((group) => ({ id: `head ${group}`, group })) as [Head, Head, Head]
  // Writes each line as its id and group, in the new order. Heads drop out of the result.
  const order = (moved: string, ...places: (Head | RentalTransactionItem)[]) =>
    regrouped(places, moved).map(({ id, categoryId }) => `${id} ${categoryId}`)
  expect(order('2', c, lens, camera, l, none, cables)).toEqual(['2 c', '1 c', '3 undefined'])
  expect(order('1', c, l, camera, lens, none, cables)).toEqual(['1 l', '2 l', '3 undefined'])
  expect(order('2', c, camera, l, none, lens, cables)).toEqual(['1 c', '2 undefined', '3 undefined'])
})

it('moves a group with its lines, dragged by its head or by the menu', () => {
  const [camera, lens, cables] = lines.items as RentalTransactionItem[]
  const [c, l, none] = ['c', 'l', null].map((group) => ({ id: `head ${group}`, group }))
  const places = [l, c, camera, lens, none, cables] as (Head | RentalTransactionItem)[]
  const order = ({ categories = [] }: Lines) => categories.map(({ id }) => id)
  // Dragging a head reorders the groups alone. The lines keep their order and follow by their
  // categoryId.
  const moved = edited(lines, dragged(places, 'head l'))
  expect(order(moved)).toEqual(['l', 'c'])
  expect(moved.items).toEqual(lines.items)
  expect(order(edited(moved, moveGroup('l', 1)))).toEqual(['c', 'l'])
  // The group is first already, so there is no neighbour to change places with and the order
  // stays.
  expect(order(edited(moved, moveGroup('l', -1)))).toEqual(['l', 'c'])
})

it('keeps an agreed price while names change, and gives it up with the lines', () => {
  const values = valuesOf({
    items: [{ id: 'a', price: 100 }],
    start_date: '2026-05-01',
    end_date: '2026-05-03',
  })
  // Three days at 100 come to 300; 250 is agreed instead. A new name keeps that, a fourth day
  // gives it up for 400, and null leads back to 300.
  const agreed = { ...values, tax_rate: 0, ...withAgreedPrice({ ...values, tax_rate: 0 }, 250) }
  expect(totalsOf({ ...agreed, renter_name: 'Ida' }).subtotal).toBe(250)
  expect(totalsOf({ ...agreed, end_date: '2026-05-04' }).subtotal).toBe(400)
  expect(totalsOf({ ...agreed, ...withAgreedPrice(agreed, null) }).subtotal).toBe(300)
  // Another tax rate keeps the agreed 250 as the subtotal: 19% of it is 47.50, which makes 297.50.
  const taxed = { ...agreed, ...withOtherTax(agreed, { tax_rate: 19 }) }
  expect(totalsOf(taxed)).toMatchObject({ subtotal: 250, total_amount: 297.5 })
})

// The second case has a negative price and a last day before the first. In the third, equal days
// and a line without a price pass, but the line break inside the address doesn't.
it.each([
  [{}, ['renter_name', 'items', 'start_date', 'end_date']],
  [
    { renter_name: 'Ida', items: [{ id: 'a', price: -1 }], start_date: '2026-05-02', end_date: '2026-05-01' },
    ['items', 'end_date'],
  ],
  [
    {
      renter_name: 'Ida',
      renter_email: 'ida@film.test\nBcc: all',
      items: [{ id: 'a' }],
      start_date: 'x',
      end_date: 'x',
    },
    ['renter_email'],
  ],
])('refuses %o', (rental, faults) => {
  // The key serves as the message, as a fault needs some text to be counted.
  expect(fieldsWithFaults(faultsOf(rental, (key) => key))).toEqual(faults)
})
