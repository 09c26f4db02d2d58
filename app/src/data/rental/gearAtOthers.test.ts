import { expect, it } from 'vitest'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { findGearAtOthers } from '.'

const rental = (id: string, fields: Partial<RentalTransaction> = {}): RentalTransaction => ({
  id,
  status: 'active',
  start_date: '2026-03-01',
  end_date: '2026-03-20',
  items: [{ id: 'l', gear_id: 'battery', quantity: 2 }],
  ...fields,
})
const note = (quantity: number) => [
  { id: 'n', finalizedAt: '2026-03-05', itemSelection: [{ itemId: 'l', quantity }] },
]
const handedOver = rental('here', { status: 'accepted' })

it.each([
  ['one has units that this one hands over', 3, {}, 2],
  ['enough others are left', 4, {}, 0],
  ['some are back', 2, { returnNotes: note(1) }, 1],
  ['it was picked up before its first day', 3, { start_date: '2027-01-01', end_date: '2027-01-02' }, 2],
  ['it is agreed, but not out yet', 2, { status: 'accepted' }, 0],
  ['the rest is delivered later', 2, { deliveryNotes: note(1) }, 1],
  ['it was deleted', 2, { deleted: true }, 0],
] as const)('says with whom gear is: %s', (_, owned, fields, units) => {
  const other = rental('there', fields as Partial<RentalTransaction>)
  expect([...findGearAtOthers(handedOver, [handedOver, other], () => owned)]).toEqual(
    units ? [['battery', [{ rental: other, units }]]] : [],
  )
})
