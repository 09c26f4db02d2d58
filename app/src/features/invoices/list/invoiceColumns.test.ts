import { expect, it } from 'vitest'
import { translate } from '@/i18n'
import { invoiceColumnsOf } from './invoiceColumns'

it.each([
  ['2027-01-19', '19.1.'],
  ['2026-12-20', '20.12.2026'],
  [undefined, ''],
])('says the year of a due date in another one: %s', (dueDate, text) => {
  const due = invoiceColumnsOf(translate, '2027').find(({ id }) => id === 'due')
  // The invoice's own year says nothing: sorted by due date, all years stand in one list.
  expect(due?.cell({ id: 'a', invoiceDate: '2026-12-06', dueDate })).toBe(text)
})
