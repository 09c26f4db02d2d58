/*
 * Renders NeedsYou against the real record store and checks the links it shows. Both record kinds
 * are loaded before a record is added, and the rendering is awaited inside act so that pending
 * work settles before the links are read.
 */
import { act, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { setExchangeRate } from '@/core/invoices'
import { addRecord, loadRecords } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { NeedsYou } from './NeedsYou'

it('names a late invoice in its own currency, and asks for its exchange rate', async () => {
  await Promise.all([loadRecords(invoices), loadRecords(expenses)])
  const { id } = addRecord(invoices, {
    status: 'sent',
    invoiceNumber: 'RE-7',
    currency: 'CHF',
    total: 500,
    dueDate: '2020-01-31',
    customerSnapshot: { name: 'Hallig Film' },
  })
  await act(async () =>
    render(
      <MemoryRouter>
        <NeedsYou />
      </MemoryRouter>,
    ),
  )
  // A function, so that the links are read afresh after the rate is set.
  const links = () => screen.getAllByRole('link').map(({ textContent }) => textContent)
  expect(links()).toEqual([expect.stringContaining('500.00 CHF'), expect.stringContaining('RE-7')])
  // With void the callback returns nothing, so act runs synchronously. The rate settles only the
  // second link, and the overdue invoice stays.
  act(() => void setExchangeRate(id, 1.1, {}))
  expect(links()).toEqual([expect.stringContaining('500.00 CHF')])
})

it('names invoices that get no number without an account', async () => {
  await Promise.all([loadRecords(invoices), loadRecords(expenses)])
  const { id } = addRecord(invoices, { status: 'pending', customerSnapshot: { name: 'Hallig Film' } })
  await act(async () =>
    render(
      <MemoryRouter>
        <NeedsYou />
      </MemoryRouter>,
    ),
  )
  const link = screen.getByRole('link', { name: /1 finalized invoice has no number yet/ })
  expect(link.getAttribute('href')).toBe(`/accounting/invoices/${id}`)
})
