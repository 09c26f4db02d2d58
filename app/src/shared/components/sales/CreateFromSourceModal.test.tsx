import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { addRecord, loadRecords } from '@/core/records'
import { customerQuotes } from '@/data/records/customerQuotes'
import { invoices } from '@/data/records/invoices'
import { CreateFromSourceModal } from '.'

it('names the invoice that a project has, and neither a canceled one nor what takes one back', async () => {
  await Promise.all([loadRecords(invoices), loadRecords(customerQuotes)])
  const { id: linkedProjectId } = createProject({ name: 'Sturm' })
  const add = (invoiceNumber: string, more: object) =>
    addRecord(invoices, { invoiceNumber, linkedProjectId, ...more })
  add('RK-1', { status: 'finalized', isCreditNote: true, creditsInvoiceId: 'first' })
  add('RE-3', { status: 'finalized', isStorno: true, cancelsInvoiceId: 'second' })
  add('RE-2', { id: 'second', status: 'cancelled' })
  add('RE-1', { id: 'first', status: 'paid', lineItems: [{ id: 'day', quantity: 1, unitPrice: 100 }] })
  render(<CreateFromSourceModal document="invoice" onClose={() => {}} />, { wrapper: MemoryRouter })
  expect(screen.getByRole('button', { name: /^Sturm/ }).textContent).toBe('Sturmhas RE-1')
})
