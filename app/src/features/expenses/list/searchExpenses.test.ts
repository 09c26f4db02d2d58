/*
 * Checks that the search ignores case and accents, and stays right when one query follows another.
 */
import { expect, it } from 'vitest'
import type { Expense } from '@/data/records/expenses'
import { createExpenseSearch } from './searchExpenses'

it('finds words however they are written, also after some were taken back', () => {
  const all: Expense[] = [
    { id: 'a', vendor: 'Café Müller GmbH' },
    { id: 'b', vendor: 'Mühle' },
  ]
  const searchExpenses = createExpenseSearch([{ id: 'b', text: 'Kaffee' }])
  const find = (query: string) => searchExpenses(all, query).map(({ id }) => id)
  // 'MU' comes after a narrower query, so 'b' has to turn up again; the last query needs both
  // vendor and receipt text.
  const queries = ['mü', 'müll', 'müller GmbH', 'MU', 'cafe', 'muhle kaffee']
  expect(queries.map(find)).toEqual([['a', 'b'], ['a'], ['a'], ['a', 'b'], ['a'], ['b']])
})
