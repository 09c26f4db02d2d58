import { expect, it } from 'vitest'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import {
  attachGearComponents,
  buildPeriodExtension,
  buildRowKeys,
  calculateTotals,
  calculateWeekendRentalCost,
  computeGearUtilization,
  diffItemsById,
  duplicateSubrental,
  hasTotals,
  isOverdue,
  lastClosedNote,
  nextStepOf,
  resolvePersistedTotals,
  subrentalPricingSignature,
  sumOutstandingAmount,
  unitIdsOf,
} from '.'

const camera = { id: 'a', price: 50, quantity: 2 }
const may: RentalTransaction = {
  id: 'r',
  start_date: '2026-05-01',
  end_date: '2026-05-03',
  tax_rate: 19,
  items: [camera],
}

it.each<[string, Partial<RentalTransaction>, object]>([
  ['both days count', {}, { days: 3, dailySubtotal: 100, subtotal: 300, tax: 57, total: 357 }],
  ['a clock change is no day', { start_date: '2026-10-24', end_date: '2026-10-26' }, { days: 3 }],
  ['an end before the start costs nothing', { end_date: '2026-04-30' }, { days: 0, total: 0 }],
  ['without an end it is a day', { end_date: '' }, { days: 1, subtotal: 100 }],
  ['a part of a day is one', { start_date: '2026-05-01T10:00', end_date: '2026-05-02T09:00' }, { days: 2 }],
  ['a small business charges no tax', { tax_treatment: 'kleinunternehmer' }, { tax: 0, total: 300 }],
  [
    'no discount pays anybody',
    {
      items: [
        { ...camera, discount: 150 },
        { id: 'b', price: -5 },
      ],
    },
    { total: 0 },
  ],
  [
    'a blanket is one, and 0 is none',
    {
      items: [
        { id: 'b', price: 9 },
        { ...camera, quantity: 0 },
      ],
    },
    { subtotal: 27 },
  ],
])('prices a sub-rental: %s', (_, fields, totals) => {
  expect(calculateTotals({ ...may, ...fields })).toMatchObject(totals)
})

it.each([
  ['kleinunternehmer', false, { tax_treatment: 'standard', tax_rate: 19, total_amount: 297.5 }],
  ['standard', true, { tax_treatment: 'kleinunternehmer', total_amount: 250 }],
  ['reverse_charge', false, { tax_treatment: 'reverse_charge', total_amount: 250 }],
])(
  'taxes the copy of a rental (%s) as the business does today',
  (tax_treatment, isSmallBusiness, expected) => {
    const total_amount = tax_treatment === 'standard' ? 297.5 : 250
    const rental = { ...may, tax_rate: 0, tax_treatment, subtotal: 250, total_amount }
    const copy = duplicateSubrental(rental, { isSmallBusiness, taxRate: isSmallBusiness ? 0 : 19 })
    expect(copy).toMatchObject({ subtotal: 250, ...expected })
    expect(hasTotals({ ...copy, id: 'copy' })).toBe(true)
  },
)

it('keeps an agreed price until something changes that it was agreed for', () => {
  const baseline = { signature: subrentalPricingSignature(may), total_amount: 1000 }
  const renamed = { ...may, items: [{ ...camera, name: 'Rialto 35' }] }
  expect(resolvePersistedTotals(renamed, baseline)).toMatchObject({ subtotal: 300, total_amount: 1000 })
  const longer = { ...may, end_date: '2026-05-04' }
  expect(resolvePersistedTotals(longer, baseline)).toMatchObject({ total_amount: 476 })
})

it('says what became of accepted lines', () => {
  const dearer = { id: 'b', price: 2 }
  expect(diffItemsById([camera, { id: 'b', price: 1 }], [dearer, { id: 'c' }, null])).toMatchObject({
    added: [{ id: 'c' }],
    removed: [camera],
    modified: [{ id: 'b', fields: ['price'], currentItem: dearer }],
  })
})

it('gives accepted lines the parts of their items once', () => {
  const parts = [
    { name: ' Cage ', quantity: '2.7' },
    { id: 'x', name: ' ' },
    { id: 'y', name: 'Foot', quantity: 0 },
  ]
  const gear = new Map([['g', { components: parts as never }]])
  const items = [
    { id: 'a', gear_id: 'g' },
    { id: 'b', gear_id: 'g', components: [] },
  ]
  const [filled, emptied] = attachGearComponents({ ...may, items }, 'accepted', gear).items ?? []
  expect(filled?.components).toEqual([
    { id: '', name: 'Cage', quantity: 2 },
    { id: 'y', name: 'Foot', quantity: 1 },
  ])
  expect(emptied?.components).toEqual([])
  const quoted = { ...may, items }
  expect(attachGearComponents(quoted, 'quoted', gear)).toBe(quoted)
})

it('finds each row and unit of a note again', () => {
  const rows = [{ gear_id: 'A' }, { gear_id: 'A' }, { gear_id: 'A__2' }, {}, { gear_id: 'A' }]
  expect(buildRowKeys(rows)).toEqual(['A', 'A__2', 'A__2__2', 'row-3', 'A__3'])
  expect(unitIdsOf({ id: 'l', quantity: 3, unitIds: ['u'] })).toEqual(['u', 'l:2', 'l:3'])
})

it('is late after the appointment, or after the whole last day', () => {
  const out = { ...may, status: 'active' as const }
  expect(isOverdue(out, new Date(2026, 4, 3, 23, 59))).toBe(false)
  expect(isOverdue(out, new Date(2026, 4, 4))).toBe(true)
  expect(isOverdue({ ...out, return_at: '2026-05-03T18:00' }, new Date(2026, 4, 3, 18, 1))).toBe(true)
  expect(isOverdue({ ...out, status: 'returned' }, new Date(2027, 1))).toBe(false)
  const back = (a: number) => ({
    ...out,
    items: [{ id: 'a', quantity: 2 }],
    returnNotes: [{ id: 'n', finalizedAt: '2026-05-03', coveredQuantities: { a } }],
  })
  expect(isOverdue(back(1), new Date(2026, 4, 4))).toBe(true)
  expect(isOverdue(back(2), new Date(2026, 4, 4))).toBe(false)
})

it('counts the days of a window on which gear earned', () => {
  const periods = [{ start_date: '2026-03-01', end_date: '2026-03-10', revenue: 300, cost: 50 }]
  expect(computeGearUtilization(periods, '2026-03-05', '2026-03-20')).toEqual({
    totalDays: 16,
    usedDays: 6,
    utilizationRate: 37.5,
    revenue: 300,
    costs: 50,
    profit: 250,
  })
  const weekend = { baseRateDay: 100, rentalDays: 7, weekendDays: 2, weekendMultiplier: 1.5 }
  expect(calculateWeekendRentalCost(weekend)).toMatchObject({ weekdayTotal: 500, total: 800 })
})

it('asks for what is open in the books first, else for the rental’s own invoice until it is paid', () => {
  const rental = (id: string, fields: Partial<RentalTransaction>) => ({ id, total_amount: 100, ...fields })
  const rentals = [
    rental('books', { invoice_number: 'INV-1' }),
    rental('own', { invoice_number: 'INV-2', status: 'invoiced' }),
    rental('paid', { invoice_number: 'INV-3', status: 'completed' }),
    rental('quote', { status: 'quoted' }),
  ]
  const invoices = [
    { id: 'i', linkedSubrentalId: 'books' },
    { id: 'credit', linkedSubrentalId: 'books', isCreditNote: true }, // The invoice is less by it already.
  ]
  const open = new Map([
    ['i', 30],
    ['credit', -20],
  ])
  expect(sumOutstandingAmount(invoices, rentals, open)).toBe(130)
})

it.each([
  ['2026-05-10T18:00', '2026-05-14T18:00'],
  ['2026-05-11T09:00', '2026-05-15T09:00'], // on the morning after
  ['', undefined],
])('moves a return at %j with the last day, and charges the days', (return_at, moved) => {
  const rental = {
    id: 'r',
    start_date: '2026-05-09',
    end_date: '2026-05-10',
    items: [{ id: 'a', price: 10 }],
  }
  const extension = buildPeriodExtension({ ...rental, return_at }, { newEndDate: '2026-05-14', note: ' ' })
  expect(extension).toMatchObject({ end_date: '2026-05-14', subtotal: 60, total_amount: 71.4 })
  expect(extension).toHaveProperty('periodExtensions.0.note', null)
  expect(extension.return_at).toBe(moved)
})

it.each<[string, Partial<RentalTransaction>, boolean, string | null]>([
  ['what has a price', {}, false, 'invoice'],
  ['nothing that was lent for free', { items: [{ ...camera, price: 0 }] }, false, null],
  ['what a quote has sold', { items: [{ ...camera, price: 0 }] }, true, 'invoice'],
  ['nothing for an own job', { linked_project_id: 'p' }, false, null],
])('asks for an invoice of %s', (_, fields, isSold, step) => {
  expect(nextStepOf({ ...may, status: 'returned', ...fields }, { isSold })).toBe(step)
})

it.each<[string, Partial<RentalTransaction>, Parameters<typeof nextStepOf>[1], string]>([
  ['the days that were added after its invoice', { status: 'returned' }, { hasMore: true }, 'invoiceRest'],
  ['the return of a job that is over and billed', {}, { today: '2027-01-01' }, 'returned'],
  ['the handover before that', {}, { today: '2020-01-01' }, 'handOver'],
])('leads on from an invoice to %s', (_, fields, billing, step) => {
  expect(nextStepOf({ ...may, status: 'draft', ...fields }, { isInBooks: true, ...billing })).toBe(step)
})

it('offers the paper of what changed hands last, also of a part that came back early', () => {
  const rental = {
    id: 'r',
    deliveryNote: { finalizedAt: '2026-10-24T08:00:00Z' },
    returnNotes: [{ id: 'early', finalizedAt: '2026-10-25T18:00:00Z' }, { id: 'open' }],
  }
  expect(lastClosedNote({ id: 'r', deliveryNote: {} })).toBeUndefined()
  expect(lastClosedNote(rental)).toEqual({ kind: 'return', noteId: 'early' })
  const closed = { ...rental, returnNote: { finalizedAt: '2026-10-26T18:00:00Z' } }
  expect(lastClosedNote(closed)).toEqual({ kind: 'return' })
})
