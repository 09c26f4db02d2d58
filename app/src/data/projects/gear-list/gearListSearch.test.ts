/*
 * Checks the gear list search from both ends: first how a typed query is taken apart, then which
 * rows of one small category it leaves. The second part compares row ids alone, not scores or
 * matched fields.
 */
import { expect, it } from 'vitest'
import { parseGearSearchQuery, searchGearList } from './gearListSearch'

// "x" is dropped because a word needs two characters, and `name:"` because its value is still
// empty. `size:4x5` names no known filter, so it stays whole as a word.
it('reads words, phrases, filters and exclusions', () => {
  expect(parseGearSearchQuery(' x Größe "hand unit" Name:"15 mm rod" -notes:spare size:4x5 name:" ')).toEqual(
    {
      raw: 'x Größe "hand unit" Name:"15 mm rod" -notes:spare size:4x5 name:"',
      tokens: ['große', 'hand unit', 'size:4x5'],
      fieldFilters: [
        { field: 'name', value: '15 mm rod', negate: false },
        { field: 'notes', value: 'spare', negate: true },
      ],
    },
  )
})

const rows = [
  { id: 'cable', name: 'BNC Cable', quantity: 8, notes: 'spare', provider: 'Kranich Film Berlin' },
  { id: 'monitor', name: 'Monitor 7"', quantity: 1, details: 'with cable' },
  { id: 'hood', name: 'Sun hood', quantity: 2, status: 'approved' as const },
  { id: 'ssd', name: 'SSD 2TB', quantity: 1 },
  { id: 'tape', name: 'Gaffer tape', quantity: 1 },
]
/**
 * An empty query yields undefined, shown here as "all", so that it can't be confused with [], a
 * search that found nothing.
 */
const find = (query: string) => [
  ...(searchGearList([{ id: 'c', name: 'Monitoring', items: rows }], query)?.keys() ?? ['all']),
]

it.each([
  ['cable', ['cable', 'monitor']],
  ['-notes:spare', ['monitor', 'hood', 'ssd', 'tape']],
  ['cable -notes:spare', ['monitor']],
  ['details:cable', ['monitor']],
  ['name:cable details:with', []],
  ['tape', ['tape']],
  ['gafer', ['tape']],
  ['x', ['all']],
  ['provider:kranich', ['cable']],
  ['provider:"kranich hamburg"', []],
  ['Provider:"kranich berlin" quantity:>9', []],
  ['-provider:kranich quantity:>=2', ['hood']],
  ['status:appr', ['hood']],
  ['cable quantity:<5', ['monitor']],
  ['quantity:8', ['cable']],
  ['hood quantity:>', ['hood']], // not yet typed to its end
  ['quantity:few', []],
])('searches a gear list for "%s"', (query, ids) => {
  expect(find(query)).toEqual(ids)
})
