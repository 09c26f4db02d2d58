import { expect, it, vi } from 'vitest'
import type { EuerForm } from '../forms'

vi.mock('../forms/euerForm2026', () => ({
  euerForm2026: {
    year: 2026,
    source: 'made up',
    namespace: 'http://example.org/e77',
    version: '2026',
    fields: { fees: 'E1' },
    standard: { rechtsform: '120', einkunftsart: '1', owner: '1', land: '2' },
  } satisfies EuerForm,
}))

const { buildEuerFiling, buildEuerSummary, isEuerFormKnown } = await import('..')

it('can be sent as soon as its form is filled in', () => {
  expect([2025, 2026].map(isEuerFormKnown)).toEqual([false, true])
  const fee = {
    id: 'fee',
    status: 'final',
    occurredAt: '2026-03-01',
    amountEur: 60,
    categoryId: 'fees',
  } as const
  const summary = buildEuerSummary(2026, {
    invoices: [],
    expenses: [fee],
    expenseCategories: [{ id: 'fees', code: '6400', ustvaKey: null }],
  })
  const profile = { companyName: 'Falk', steuernummer: '2181508150123' }
  const { xml, missing } = buildEuerFiling({ profile, summary })
  expect(xml).toContain('<E1>60,00</E1>')
  // Whoever runs the installation has that number.
  expect(missing).toEqual(['Hersteller-ID'])
})
