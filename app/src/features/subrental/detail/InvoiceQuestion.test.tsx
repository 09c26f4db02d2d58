import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, it, vi } from 'vitest'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { InvoiceQuestion } from './InvoiceQuestion'

it.each([
  ['a rental that is on an invoice already', { id: 'i1', invoiceNumber: 'RE-7' }, 'Open it'],
  ['a rental of somebody who keeps books', undefined, 'Write it in Invoices'],
])('bills %s no second time because somebody presses Enter at once', async (_, known, safeChoice) => {
  const onMakeHere = vi.fn()
  const rental = { id: 'r1' } as RentalTransaction
  const element = <InvoiceQuestion {...{ rental, known, onMakeHere }} onClose={() => {}} />
  const router = createMemoryRouter([
    { path: '/', element },
    { path: '*', element: 'Invoices' },
  ])
  render(<RouterProvider router={router} />)
  await vi.waitFor(() => expect(screen.getByText(safeChoice)).toHaveFocus())
  await userEvent.keyboard('{Enter}')
  expect(await screen.findByText('Invoices')).toBeInTheDocument()
  expect(onMakeHere).not.toHaveBeenCalled()
})
