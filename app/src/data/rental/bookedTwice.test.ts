/*
 * Checks findBookedTwice with a single lens that several rentals want: which rentals count as
 * clashing, on which days, and whose names each one gets to see.
 */
import { expect, it } from 'vitest'
import { findBookedTwice } from '.'

it('says on both rentals who else has the only lens, but not on an offer', () => {
  const gear = [{ id: 'lens', label: 'Velden 50', quantity: 1 }]
  const rental = (id: string, status: 'accepted' | 'quoted', start_date: string) => ({
    id,
    status,
    renter_name: id,
    start_date,
    end_date: '2027-03-03',
    items: [{ id: `${id} line`, gear_id: 'lens', quantity: 1 }],
  })
  // Ben and Dora share only 3 March, the last day of one and the first of the other, so end days
  // count as booked. Eva overlaps too, but her status is only quoted.
  const rentals = [
    rental('Ben', 'accepted', '2027-03-01'),
    rental('Dora', 'accepted', '2027-03-03'),
    rental('Eva', 'quoted', '2027-03-01'),
  ]
  const day = 20880 // 3 March 2027
  const clash = (other: string) => [{ name: 'Velden 50', days: [day], others: [other] }]
  const { isTwice, clashesOf } = findBookedTwice([], gear, rentals, 0)
  expect(['Ben', 'Dora', 'Eva'].map(clashesOf)).toEqual([clash('Dora'), clash('Ben'), []])
  expect(['Ben', 'Dora', 'Eva'].map(isTwice)).toEqual([true, true, false])
  // Counted from the day after the clash, nothing is left to report.
  expect(findBookedTwice([], gear, rentals, day + 1).isTwice('Ben')).toBe(false)
})

it('names somebody once who has the gear by two rentals', () => {
  const rentals = ['Dora', 'Ben', 'Ben'].map((renter_name, index) => ({
    id: String(index),
    status: 'accepted' as const,
    renter_name,
    start_date: '2027-03-01',
    end_date: '2027-03-03',
    items: [{ id: `line ${index}`, gear_id: 'lens', quantity: 1 }],
  }))
  const { clashesOf } = findBookedTwice([], [{ id: 'lens', label: 'Velden 50', quantity: 1 }], rentals, 0)
  // Seen from Dora's rental '0', both '1' and '2' clash, and their equal names merge into one.
  expect(clashesOf('0')).toMatchObject([{ others: ['Ben'] }])
})
