/*
 * Checks which quotes a list finds and in what order it shows them, on one shared set of quotes.
 * Today is passed in as a fixed day, so expiry does not depend on the clock.
 */
import { expect, it } from 'vitest'
import type { Quote } from '@/data/records/customerQuotes'
import { compareQuotesForList, filterQuotes } from '.'

/**
 * The deleted quote shares its order number with another, so a search for it must find just one.
 * The accepted quote has a stored total of 5 but an ordered line worth 10, which puts it above the
 * 9.
 */
const quotes: Quote[] = [
  { id: 'draft', status: 'draft', createdAt: '2026-01-01', customerSnapshot: { city: 'Husum' } },
  {
    id: 'old',
    status: 'sent',
    quoteNumber: 'ANG-2025-0009',
    quoteNumberYear: 2025,
    validUntil: '2025-06-01',
  },
  {
    id: 'two',
    status: 'sent',
    quoteNumber: 'ANG-2026-0002',
    quoteNumberYear: 2026,
    poNumber: 'PO-77',
    total: 9,
  },
  {
    id: 'ten',
    status: 'accepted',
    quoteNumber: 'ANG-2026-0010',
    quoteNumberYear: 2026,
    total: 5,
    validUntil: '2026-02-01',
    acceptedAt: '2026-01-10',
    acceptedOptionalSelections: ['l'],
    lineItems: [
      { id: 'l', kind: 'optional', description: 'Fokus-Kit mit Wagen', quantity: 1, unitPrice: 10 },
    ],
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
  // On this day the quote valid until June 2025 counts as expired, though it is stored as sent.
  expect(idsOf(filterQuotes(quotes, filter, '2026-01-15'))).toEqual(ids)
})

it.each([
  ['quoteNumber', 'asc', ['draft', 'old', 'two', 'ten']],
  ['quoteNumber', 'desc', ['draft', 'ten', 'two', 'old']],
  ['validUntil', 'desc', ['draft', 'ten', 'old', 'two']],
  ['total', 'desc', ['draft', 'ten', 'two', 'old']], // by what was ordered
])('sorts by %s, %s, with drafts on top', (column, direction, ids) => {
  const open = quotes.filter(({ deletedAt }) => !deletedAt)
  expect(idsOf(open.sort(compareQuotesForList(column, direction)))).toEqual(ids)
})
