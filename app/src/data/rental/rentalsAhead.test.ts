/*
 * Runs one sub-rental of 8 batteries, changed a little by each row, through two questions: how
 * many units are at a renter today, and how many are taken over a period. The first gets it from
 * withoutReturned directly, the second from rentalsAhead, which also compares the start with
 * today.
 */
import { expect, it } from 'vitest'
import { countTakenUnits, findGearPlaces } from '@/data/calendar'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { rentalsAhead, withoutReturned } from '.'

const out: RentalTransaction = {
  id: 'halde',
  status: 'active',
  start_date: '2026-03-01',
  end_date: '2026-03-20',
  items: [{ id: 'l', gear_id: 'battery', quantity: 8 }],
}
/**
 * The itemId has to be the id of the line in `out`: 8 less 3 leaves 5, and 8 less 8 drops the
 * line.
 */
const back = (quantity: number) => ({
  returnNotes: [{ id: 'n', finalizedAt: '2026-03-05', itemSelection: [{ itemId: 'l', quantity }] }],
})

it.each([
  ['out', {}, 8, 8],
  ['partly back', back(3), 5, 5],
  ['all back, though nobody has said so', back(8), undefined, undefined],
  ['back early', { status: 'returned' }, undefined, undefined],
  ['late', { end_date: '2026-03-08' }, 8, 8],
  ['picked up before its first day', { start_date: '2026-03-12' }, 8, 8],
  ['paid before it begins', { status: 'invoiced', start_date: '2026-03-11' }, undefined, 8],
  ['a line of an older version', { items: [{ id: 'l', ownedGearId: 'battery', quantity: 8 }] }, 8, 8],
  ['a single item that got more lines', { owned_gear_id: 'lamp' }, 8, 8],
] as const)('says the same of gear wherever it is asked for: %s', (_, fields, atRenter, taken) => {
  const today = '2026-03-10'
  const rental = { ...out, ...fields } as RentalTransaction
  // The rental that begins tomorrow is asked for up to its first day, or the period would miss it.
  const end = rental.start_date === '2026-03-11' ? '2026-03-11' : today
  expect(findGearPlaces([], [withoutReturned(rental)], today).get('battery')?.[0]?.units).toBe(atRenter)
  expect(
    countTakenUnits([], rentalsAhead([rental], today), { periods: [{ start: today, end }] }).get('battery'),
  ).toBe(taken)
})
