import { expect, it } from 'vitest'
import type { Quote } from '@/data/records/customerQuotes'
import { compareQuotesForList, filterQuotes } from '.'

const quotes: Quote[] = [
  { id: 'draft', status: 'draft', createdAt: '2026-01-01', customerSnapshot: { city: 'Husum' } },
  {
    id: 'old',
    status: 'sent',
    quoteNumber: 'ANG-2025-0009',
    quoteNumberYear: 2025,
    validUntil: '2025-06-01',
  },
  { id: 'two', status: 'sent', quoteNumber: 'ANG-2026-0002', quoteNumberYear: 2026, poNumber: 'PO-77' },
  {
    ...{ id: 'ten', status: 'accepted', quoteNumber: 'ANG-2026-0010', quoteNumberYear: 2026, total: 5 },
    ...{ validUntil: '2026-02-01', lineItems: [{ id: 'l', description: 'Fokus-Kit mit Wagen' }] },
  },
  { id: 'gone', deletedAt: '2026-01-01', poNumber: 'PO-77' },
]
const idsOf = (found: readonly Quote[]) => found.map(({ id }) => id)

it.each([
  [{ searchTerm: 'WAGEN' }, ['ten']],
  [{ searchTerm: 'po-77' }, ['two']],
  [{ searchTerm: 'husum' }, ['draft']],
  [{ statusFilter: ' expired, accepted' }, ['old', 'ten']],
  [{ statusFilter: 'sent' }, ['two']],
])('finds %j', (filter, ids) => {
  expect(idsOf(filterQuotes(quotes, filter, '2026-01-15'))).toEqual(ids)
})

it.each([
  ['quoteNumber', 'asc', ['draft', 'old', 'two', 'ten']],
  ['quoteNumber', 'desc', ['draft', 'ten', 'two', 'old']],
  ['validUntil', 'desc', ['draft', 'ten', 'old', 'two']],
])('sorts by %s, %s, with drafts on top', (column, direction, ids) => {
  const open = quotes.filter(({ deletedAt }) => !deletedAt)
  expect(idsOf(open.sort(compareQuotesForList(column, direction)))).toEqual(ids)
})
