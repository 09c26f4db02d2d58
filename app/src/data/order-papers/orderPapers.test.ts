/*
 * Follows order papers from a quote to a returned delivery note. The first two tests send quotes
 * down both ways to a delivery note, directly and through an order confirmation, and expect the
 * same units from each. The others cover the single number of a note, the order of its statuses
 * and the sorting. They use the functions as the folder's index exports them, with no storage or
 * mocks.
 */
import { expect, it } from 'vitest'
import type { Quote } from '@/data/records/customerQuotes'
import {
  applyFinalize,
  applyMarkDelivered,
  applyMarkReturned,
  createDeliveryNote,
  deliveryNoteSeedFromOrderConfirmation,
  deliveryNoteSeedFromQuote,
  orderConfirmationOf,
  sortDeliveryNotes,
} from '.'

/**
 * Both lenses share this group, so the customer has to pick one before anything can be ordered.
 */
const lenses = { kind: 'alternative' as const, alternativeGroupId: 'lenses' }
/**
 * The camera stands for two units over three days, billed as six days at 100 each.
 */
const quote: Quote = {
  id: 'q',
  status: 'accepted',
  quoteNumber: 'ANG-2026-0001',
  globalDiscount: { type: 'percent', value: 10 },
  lineItems: [
    {
      id: 'camera',
      kind: 'regular',
      description: 'Camera',
      unit: 'Tag',
      quantity: 6,
      unitPrice: 100,
      gearRef: { kind: 'ownedGear', id: 'c', baseQuantity: 2, days: 3 },
      taxRate: 19,
    },
    { id: 'old', ...lenses, quantity: 1, unitPrice: 50, taxRate: 19 },
    { id: 'new', ...lenses, quantity: 1, unitPrice: 80, taxRate: 19 },
  ],
}
const accepted = { ...quote, acceptedAlternativeSelections: { lenses: 'new' } }

it('confirms what was accepted, with its discount, and hands over units in place of days', () => {
  // No lens is chosen in this quote, so neither paper can be made of it.
  expect(orderConfirmationOf(quote)).toBeNull()
  expect(deliveryNoteSeedFromQuote(quote)).toBeNull()
  const order = orderConfirmationOf(accepted)
  // 600 and 80, less 10 %, plus 19 %
  expect(order).toMatchObject({ subtotal: 612, taxAmount: 116.28, total: 728.28 })
  expect(order?.lineItems?.map(({ id }) => id)).toEqual(['camera', 'new'])
  // The order is passed without its quote here, so its camera units rest on the days stored in the
  // order line: 6 / 3 = 2. The lens has no unit and keeps its quantity of 1.
  const quantities = [
    deliveryNoteSeedFromOrderConfirmation({ ...order, id: 'o' }),
    deliveryNoteSeedFromQuote(accepted),
  ].map((seed) => seed?.lineItems?.map(({ orderedQuantity }) => orderedQuantity))
  expect(quantities).toEqual([
    [2, 1],
    [2, 1],
  ])
})

it('hands over things: what was typed for some days is one, and people stay out who are no guess', () => {
  const line = (id: string, unit: string, quantity: number, more = {}) => ({
    id,
    kind: 'regular' as const,
    description: id,
    unit,
    quantity,
    unitPrice: 10,
    taxRate: 19,
    ...more,
  })
  // Crane and studio are counted in days and hours with no known number of things, so each becomes
  // one; the five pieces of tape stay five. The crew and per diem lines drop out because of their
  // source. The cameraman with a camera stays, as words in a description alone do not make a line
  // one that sells people.
  const mixed = {
    ...quote,
    lineItems: [
      line('crane', 'Tag', 3),
      line('studio', 'Std.', 4),
      line('tape', 'Stück', 5),
      line('Mia', 'Tag', 3, { sourceRef: { kind: 'crew', id: 'c' } }),
      line('Kameramann mit Kamera', 'Tag', 3),
      line('Spesen', 'Tag', 3, { sourceRef: { kind: 'perDiem', id: 'c' } }),
    ],
  }
  const order = { ...orderConfirmationOf(mixed), id: 'o' }
  // The quote goes along with the order this time, so its lines can tell who is crew.
  for (const seed of [
    deliveryNoteSeedFromQuote(mixed),
    deliveryNoteSeedFromOrderConfirmation(order, '', mixed),
  ]) {
    expect(
      seed?.lineItems?.map(({ description, orderedQuantity }) => [description, orderedQuantity]),
    ).toEqual([
      ['crane', 1],
      ['studio', 1],
      ['tape', 5],
      ['Kameramann mit Kamera', 1],
    ])
  }
})

it('gives a delivery note its number once, and brings it home', () => {
  const now = '2026-03-01T10:00:00.000Z'
  const note = createDeliveryNote({}, { id: 'n', now })
  expect(() => applyFinalize(note, ' ')).toThrow('non-empty')
  // The draft passes through pending within this one call, and the spaces around the number are
  // trimmed.
  const sent = applyFinalize(note, ' LS-2026-0004 ', { now })
  expect(sent).toMatchObject({ status: 'sent', deliveryNoteNumber: 'LS-2026-0004' })
  expect(() => applyFinalize(sent, 'LS-2026-0005')).toThrow('LS n already finalized as LS-2026-0004.')
  expect(() => applyMarkReturned(sent)).toThrow('sent ↛ returned')
  // Delivery has to come first. No check-in time is given, so it takes the value of now.
  const returned = applyMarkReturned(applyMarkDelivered(sent, { now }), { now, rentalReturnState: ['ok'] })
  expect(returned).toMatchObject({ status: 'returned', rentalCheckInAt: now, rentalReturnState: ['ok'] })
})

it('lists drafts above numbers, and the highest of these first', () => {
  // The ids are the positions in this list. "0" and "2" have no number and keep their order on
  // top, then 0010 comes before 0009.
  const notes = ['', 'LS-2026-0009', null, 'LS-2026-0010'].map((deliveryNoteNumber, index) => ({
    id: `${index}`,
    deliveryNoteNumber,
  }))
  expect(sortDeliveryNotes(notes).map(({ id }) => id)).toEqual(['0', '2', '3', '1'])
})
