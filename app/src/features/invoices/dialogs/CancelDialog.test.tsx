import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { addRecord, loadRecords } from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { type Invoice, invoices } from '@/data/records/invoices'
import { CancelDialog } from './CancelDialog'

const lock = { sessionId: 's', takeOver: async () => {} }
const inCash = { id: 'c', amount: 119, paidAt: '2026-12-20', paymentMethod: 'cash', registerId: 'till' }

it.each<[string, Partial<Invoice>, boolean, boolean]>([
  ['nothing', {}, false, false],
  ['the bank', { paidAmount: 119 }, true, false],
  ['the till', { paidAmount: 119, manualPayments: [inCash] }, false, true],
])('says what becomes of the money that %s has', (_, paid, isBank, isCash) => {
  const invoice = { id: 'a', invoiceNumber: 'RE-1', total: 119, ...paid }
  render(<CancelDialog {...{ invoice, lock }} onClose={() => {}} />)
  expect([!!screen.queryByText(/by bank/), !!screen.queryByText(/same till/)]).toEqual([isBank, isCash])
})

it('credits the rest of what was credited in part, less the down payment that the invoice took off', async () => {
  replaceAppState(createEmptyState())
  await loadRecords(invoices)
  const line = (id: string, quantity: number, unitPrice: number) => ({
    id,
    quantity,
    unitPrice,
    description: id,
    taxRate: 19,
    lineNet: quantity * unitPrice,
  })
  const invoice = addRecord(invoices, {
    status: 'sent',
    invoiceNumber: 'RE-1',
    lineItems: [line('Stylist', 3, 600), { ...line('Less', 1, -1000), isDeduction: true }],
  })
  addRecord(invoices, {
    status: 'sent',
    isCreditNote: true,
    creditsInvoiceId: invoice.id,
    lineItems: [{ ...line('n', 1, -600), sourceRef: { kind: 'invoiceLine', id: 'Stylist' } }],
  })
  const user = userEvent.setup()
  render(<CancelDialog {...{ invoice, lock }} onClose={() => {}} />, { wrapper: MemoryRouter })
  await user.click(screen.getByRole('button', { name: 'Cancel invoice' }))
  await user.click(await screen.findByRole('button', { name: 'Credit the rest' }))
  expect(await screen.findByText('−200.00 € net')).toBeInTheDocument()
})
