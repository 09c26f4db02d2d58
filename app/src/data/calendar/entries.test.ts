/*
 * Checks both shapes in which `gearEntries` shows a sub-rental: one entry with a count, or one per
 * item.
 */
import { expect, it } from 'vitest'
import { gearEntries } from '.'

it('counts the items of a sub-rental, or shows each with its quantity and whose it is', () => {
  // The count is of named lines, not of units: four C-stands are one, and "c" without a name is
  // left out.
  const items = [{ id: 'a', name: 'C-stand', quantity: 4 }, { id: 'b', name: 'Softbox' }, { id: 'c' }]
  const rental = { id: 'r', name: 'Lamps for Nora', start_date: '2026-05-04', items }
  const records = { ownedGear: [], timelineEvents: [], rentalTransactions: [rental] }
  expect(gearEntries(records).map(({ name, itemCount }) => [name, itemCount])).toEqual([
    ['Lamps for Nora', 2],
  ])
  expect(gearEntries(records, true).map(({ name, notes }) => [name, notes])).toEqual([
    ['4× C-stand', 'Lamps for Nora'],
    ['Softbox', 'Lamps for Nora'],
  ])
})
