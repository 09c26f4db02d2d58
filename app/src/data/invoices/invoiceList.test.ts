import { expect, it } from 'vitest'
import type { Invoice } from '@/data/records/invoices'
import {
  compareInvoices,
  daysLate,
  detectEInvoiceDirection,
  filterInvoices,
  type InvoiceFilter,
  type InvoiceSort,
  linesOfEInvoice,
  normalizeCompanyName,
  openAmountsOf,
  toggledSort,
} from '.'

const invoices: readonly Invoice[] = [
  {
    id: 'a',
    status: 'sent',
    invoiceNumber: 'RE-2026-0002',
    dueDate: '2026-02-01',
    total: 119,
    createdAt: '1',
  },
  { id: 'b', status: 'overdue', invoiceNumber: 'RE-2026-0010', total: 50, createdAt: '2', dunningStage: 2 },
  {
    id: 'c',
    createdAt: '3',
    linkedProjectId: 'p',
    lineItems: [{ id: 'l', description: 'Fokuszieher für Ölfilm' }],
  },
  { id: 'd', status: 'paid', isCreditNote: true, creditsInvoiceId: 'a', total: -19, createdAt: '4' },
  { id: 'e', deleted: true, createdAt: '5' },
]

it.each([
  [{ status: 'sent, overdue' }, 'ab'],
  [{ docType: 'invoices' }, 'abc'],
  [{ docType: 'creditNotes', status: 'paid' }, 'd'],
  [{ docType: 'recurring' }, ''],
  [{ sourceKind: 'standalone' }, 'abd'],
  [{ mahnungStage: '2', mahnwesen: 'inMahnwesen' }, 'b'],
  [{ search: ' FÜR öl' }, 'c'],
  [{ search: '0010' }, 'b'],
  [{}, 'abcd'],
] satisfies [Partial<InvoiceFilter>, string][])('shows with %j the right ones', (filter, ids) => {
  expect(
    filterInvoices(invoices, filter)
      .map(({ id }) => id)
      .join(''),
  ).toBe(ids)
})

it('finds an invoice that was credited in full among those for which nobody owes anything', () => {
  const credit: Invoice = {
    id: 'f',
    status: 'finalized',
    isCreditNote: true,
    creditsInvoiceId: 'b',
    total: -50,
  }
  const all = [...invoices, credit]
  const idsOf = (status: string) => filterInvoices(all, { status }, openAmountsOf(all)).map(({ id }) => id)
  expect([idsOf('overdue'), idsOf('paid'), idsOf('finalized')]).toEqual([[], ['b', 'd'], ['f']])
})

it.each([
  [{ column: 'invoiceNumber', direction: 'asc' }, 'abedc'],
  [{ column: 'invoiceNumber', direction: 'desc' }, 'baedc'],
  [{ column: 'dueDate', direction: 'desc' }, 'aedcb'],
  [{ column: 'total', direction: 'desc' }, 'abecd'],
  // What has no number yet is the latest.
  [{ column: 'createdAt', direction: 'desc' }, 'edcba'],
] satisfies [InvoiceSort, string][])('puts them in order by %j', (sort, ids) => {
  expect(
    [...invoices]
      .sort(compareInvoices(sort))
      .map(({ id }) => id)
      .join(''),
  ).toBe(ids)
})

it('turns the order round at the second press', () => {
  const first = toggledSort({ column: 'total', direction: 'asc' }, 'dueDate')
  expect([first, toggledSort(first, 'dueDate')].map(({ direction }) => direction)).toEqual(['desc', 'asc'])
})

it('knows what is open, and for how long', () => {
  const open = openAmountsOf(invoices)
  expect([open.get('a'), open.get('b'), open.get('c')]).toEqual([100, 50, undefined])
  const [sent, , , note] = invoices as [Invoice, Invoice, Invoice, Invoice]
  expect(daysLate(sent, 100, '2026-02-21')).toBe(20)
  expect([
    daysLate(sent, 0, '2026-02-21'),
    daysLate({ ...note, dueDate: '2026-01-01' }, 5, '2026-02-21'),
  ]).toEqual([0, 0])
})

it.each([
  [{ vatId: 'DE 123' }, { vatId: 'de123' }, { name: 'x' }, 'issued-by-us', 'high'],
  [{ vatId: 'DE123' }, { name: 'x' }, { vatId: 'DE123' }, 'received', 'high'],
  [
    { vatId: 'DE1', name: 'Süd Film' },
    { vatId: 'DE1', name: 'Sued-Film GmbH' },
    { vatId: 'DE1' },
    'issued-by-us',
    'low',
  ],
  [{ name: '' }, { name: 'GmbH' }, {}, null, 'none'],
])('finds out whose e-invoice it is: %j, from %j to %j', (own, seller, buyer, suggested, confidence) => {
  expect(detectEInvoiceDirection({ own, seller, buyer })).toMatchObject({ suggested, confidence })
})

it('compares companies without their legal forms', () => {
  expect(normalizeCompanyName('Grünspan & Co. GmbH (haftungsbeschränkt)')).toBe('gruenspan')
})

it('takes over lines of other programs', () => {
  const line = { name: ' ', taxRatePercent: null }
  const lineItems = [
    { ...line, quantity: 0, unitPriceNet: 0, lineNet: 50 },
    { ...line, quantity: 3, unitPriceNet: 0, lineNet: 100 },
  ]
  const fallbacks = { taxRate: 19, description: 'All' }
  expect(linesOfEInvoice({ lineItems, taxBasisTotal: 150 }, fallbacks)).toMatchObject([
    { quantity: 1, unitPrice: 50, taxRate: 19, description: 'Position 1' },
    { quantity: 3, unitPrice: 33.33 },
  ])
  expect(linesOfEInvoice({ lineItems: [], taxBasisTotal: 150 }, fallbacks)).toMatchObject([
    { quantity: 1, unitPrice: 150, description: 'All' },
  ])
})
