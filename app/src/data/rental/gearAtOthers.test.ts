/*
 * Checks how units that are with other renters are counted, and how a delivery sheet chooses
 * serial numbers around them. The table runs findGearAtOthers on a rental about to be handed over
 * and a varied second one. The last test closes notes through buildNoteSheet and closingStamp, so
 * that what one rental has signed decides which serials the other is offered.
 */
import { expect, it } from 'vitest'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import {
  buildNoteSheet,
  closingStamp,
  findGearAtOthers,
  type NoteRow,
  serialsAtOthers,
  withPartCondition,
} from '.'

const rental = (id: string, fields: Partial<RentalTransaction> = {}): RentalTransaction => ({
  id,
  status: 'active',
  start_date: '2026-03-01',
  end_date: '2026-03-20',
  items: [{ id: 'l', gear_id: 'battery', quantity: 2 }],
  ...fields,
})
/**
 * The itemId has to be the line id `l` of the rental above, or the note would cover none of its
 * units.
 */
const note = (quantity: number) => [
  { id: 'n', finalizedAt: '2026-03-05', itemSelection: [{ itemId: 'l', quantity }] },
]
const delivered = (quantity: number) => ({ finalizedAt: '2026-03-05', coveredQuantities: { l: quantity } })
const handedOver = rental('here', { status: 'accepted' })

// Each row gives the units owned, the changes to the other rental and the units expected there,
// with 0 for no entry at all. This rental needs 2: with 3 owned and 2 out, one is short, so the
// other's 2 are named; with 4 owned both can be served.
it.each([
  ['one has units that this one hands over', 3, {}, 2],
  ['enough others are left', 4, {}, 0],
  ['some are back', 2, { returnNotes: note(1) }, 1],
  ['it was picked up before its first day', 3, { start_date: '2027-01-01', end_date: '2027-01-02' }, 2],
  ['it is agreed, but not out yet', 2, { status: 'accepted' }, 0],
  ['the rest is delivered later', 2, { deliveryNote: delivered(1) }, 1],
  ['its delivery note is open again beside an additional one', 2, { deliveryNotes: note(1) }, 2],
  ['it was deleted', 2, { deleted: true }, 0],
] as const)('says with whom gear is: %s', (_, owned, fields, units) => {
  const other = rental('there', fields as Partial<RentalTransaction>)
  expect([...findGearAtOthers(handedOver, [handedOver, other], () => owned)]).toEqual(
    units ? [['battery', [{ rental: other, units }]]] : [],
  )
})

it('names no unit on a delivery note for which another renter has signed, until it is back', () => {
  const gear = new Map([['battery', { id: 'battery', quantity: 3, serial_numbers: ['A', 'B', 'C'] }]])
  const one = [{ id: 'l', gear_id: 'battery', quantity: 1 }]
  // The sheet is built from the rental as it stood before the note, so a return has to start from
  // one that already carries its delivery note.
  const close = (before: RentalTransaction, kind: 'delivery' | 'return') => ({
    ...closingStamp(buildNoteSheet(before, { kind }, gear)),
    finalizedAt: '2026-03-05',
  })
  const out = rental('there', { items: one })
  const there = { ...out, deliveryNote: close(out, 'delivery') }
  const sheetHere = (other: RentalTransaction, here = handedOver) =>
    buildNoteSheet(here, { kind: 'delivery' }, gear, serialsAtOthers(here, [here, other]))
  const serialsHere = (...rentals: Parameters<typeof sheetHere>) =>
    sheetHere(...rentals).rows.flatMap(({ units }) => units.map(({ serial }) => serial))
  const back = { ...there, returnNote: close(there, 'return') }
  // The other renter signed for A, so this sheet skips to B and C; once A is returned, it starts
  // from A again.
  expect([serialsHere(there), serialsHere(back)]).toEqual([
    ['B', 'C'],
    ['A', 'B'],
  ])
  // What was ticked meanwhile is the same unit.
  const [row] = sheetHere(there).rows as [NoteRow]
  // The first row's first unit is B here. Ticked on a note that is still open, B keeps its place
  // although A is back, and A fills the second one.
  const checkedItems = withPartCondition({}, row, { unitId: row.units[0]?.id ?? '', condition: 'ok' })
  expect(serialsHere(back, { ...handedOver, deliveryNote: { checkedItems } })).toEqual(['B', 'A'])
})
