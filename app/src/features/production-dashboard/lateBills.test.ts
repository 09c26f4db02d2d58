import { expect, it } from 'vitest'
import type { Invoice } from '@/data/records/invoices'
import { findLateBills } from './lateBills'

const bill = (invoiceNumber: string, linkedProjectId: string | null, dueDate = '2026-12-20') =>
  ({ id: invoiceNumber, invoiceNumber, status: 'sent', total: 100, dueDate, linkedProjectId }) as Invoice

it('finds late invoices also where their project is archived, or they have none', () => {
  const bills = [bill('1', 'live'), bill('2', 'archived'), bill('3', null), bill('4', 'live', '2027-01-20')]
  const found = findLateBills(bills, [{ id: 'live' }], '2027-01-02')
  expect([...found].map(([id, late]) => [id, late.map(({ name }) => name)])).toEqual([
    ['live', ['1']],
    ['', ['2', '3']],
  ])
})
