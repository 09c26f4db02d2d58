import { expect, it } from 'vitest'
import { mergeVersions } from '../changes'
import { recordKinds } from '.'

const ticked = (name: string) => ({
  checklists: { prep: { items: [{ id: 'i', label: 'Fuses', checked: true, checkedBy: name }] } },
})
const schedule = (count: number, next: string) => ({
  recurringInvoices: [{ id: 's', name: 'Storage', occurrenceCount: count, nextRunDate: next }],
})

it.each([
  ['a used template', 'templates', { useCount: 2 }, { useCount: 3 }, { useCount: 3 }],
  ['a ticked task', 'projects', ticked('Ida'), ticked('Kim'), {}],
  [
    'invoices that were written by themselves',
    'preferences',
    schedule(3, '2027-03-01'),
    schedule(2, '2027-02-01'),
    schedule(3, '2027-03-01'),
  ],
  [
    'the paper of a delivery',
    'rentalTransactions',
    { documentMarks: { deliveryNote: 'a' } },
    { documentMarks: { deliveryNote: 'b' } },
    {},
  ],
  [
    'a rental that went out while its quote was printed',
    'rentalTransactions',
    { status: 'quoted' },
    { status: 'active' },
    { status: 'active' },
  ],
])('asks nobody about what two devices noted of %s', (_, key, mine, theirs, merged) => {
  const kind = recordKinds.get(key)
  for (const [one, other] of [
    [mine, theirs],
    [theirs, mine],
  ] as const) {
    const versions = { common: { id: 'r' }, mine: { id: 'r', ...one }, theirs: { id: 'r', ...other } }
    expect(mergeVersions(kind, versions)).toMatchObject({ record: merged, refused: [] })
  }
})
