/*
 * Checks which rentals findShortGear reports on a given day, and with which numbers. Three rentals
 * share the same lines and differ only in status and last day, so only those two can decide that
 * "next" alone is found.
 */
import { expect, it } from 'vitest'
import { findShortGear } from '.'

it('says before the day what of a rental was lost or broken since', () => {
  const gear = [
    { id: 'cam', status: 'lost' },
    { id: 'mon', quantity: 1, units_apart: [{ id: 'gone', since: 'return', count: 1 }] },
    { id: 'gone', status: 'lost' },
    { id: 'legs', quantity: 1 },
  ]
  // Two of "legs" are promised and one is there, but none was lost: that is no shortage, and
  // toMatchObject would fail on a third entry.
  const rental = (id: string, status: 'accepted' | 'active', end_date: string) => ({
    id,
    status,
    end_date,
    items: [
      { id: 'a', gear_id: 'cam', name: 'Tarn K6', quantity: 1 },
      { id: 'b', gear_id: 'mon', name: 'Skerra 7', quantity: 1 },
      { id: 'c', gear_id: 'mon', name: 'Skerra 7', quantity: 1 },
      { id: 'd', gear_id: 'legs', name: 'Brink', quantity: 2 },
      { id: 'e', name: 'Cables' },
    ],
  })
  const rentals = [
    rental('next', 'accepted', '2027-01-05'),
    rental('over', 'accepted', '2027-01-01'),
    rental('out', 'active', '2027-01-05'),
  ]
  const found = findShortGear(rentals, gear, '2027-01-02')
  expect([...found.keys()]).toEqual(['next'])
  expect(found.get('next')).toMatchObject([
    { name: 'Tarn K6', planned: 1, left: 0, status: 'lost' },
    { name: 'Skerra 7', planned: 2, left: 1 },
  ])
})
