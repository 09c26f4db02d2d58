import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addRecord, loadRecords } from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { type Invoice, invoices } from '@/data/records/invoices'
import { SettleDialog } from './SettleDialog'

it.each<[string, Partial<Invoice>, string]>([
  ['owes the invoice still', { status: 'sent' }, 'Set off'],
  ['has paid it', { status: 'paid', paidAmount: 119, paidAt: '2027-01-02' }, 'Paid back'],
])('proposes for a credit note how somebody gets it who %s', async (_, payment, proposed) => {
  replaceAppState(createEmptyState())
  await loadRecords(invoices)
  const { id } = addRecord(invoices, { total: 119, invoiceNumber: 'RE-1', ...payment })
  const note = addRecord(invoices, {
    status: 'finalized',
    total: -119,
    invoiceDate: '2027-01-02',
    isCreditNote: true,
    creditsInvoiceId: id,
  })
  render(<SettleDialog invoice={note} onClose={() => {}} />)
  expect(screen.getByRole('radio', { name: proposed })).toBeChecked()
})
