import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { addRecord, getLoaded, loadRecords } from '@/core/records'
import { invoices } from '@/data/records/invoices'
import { projects } from '@/data/records/projects'
import { ReviewReadInvoices } from './ReviewReadInvoices'

it('puts an invoice into the project that the assistant has named', async () => {
  await loadRecords(invoices)
  addRecord(projects, { id: 'nordlicht', name: 'Nordlicht', categories: [], temporaryGear: [] })
  const row = {
    id: 'read',
    kind: 'invoice_header',
    payload: { fields: { invoiceNumber: 'R-7', total: 714 } },
    projectId: 'nordlicht',
    sourceName: 'R-7.pdf',
    submittedAt: '2027-01-02T10:00:00Z',
  } as const
  await act(async () => render(<ReviewReadInvoices rows={[row]} onClose={() => {}} />))
  await userEvent.click(screen.getByRole('button', { name: 'Add invoices' }))
  expect(getLoaded(invoices)).toMatchObject([
    { invoiceNumber: 'R-7', linkedProjectId: 'nordlicht', linkedSourceNameSnapshot: 'Nordlicht' },
  ])
})
