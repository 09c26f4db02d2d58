/*
 * Adds invoices read by an assistant through the real review dialog and looks at the stored
 * records. One test follows the link to a project, the other the choice of company when a
 * different one is open.
 */
import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { addCompany, beginCompanies, chooseCompany, getCompanies } from '@/core/companies'
import { addRecord, getLoaded, loadRecords } from '@/core/records'
import { invoices } from '@/data/records/invoices'
import { projects } from '@/data/records/projects'
import { ReviewReadInvoices } from './ReviewReadInvoices'

/**
 * Names a project but no company, so by itself it goes to the active company, if there is one.
 */
const readInvoice = {
  id: 'read',
  kind: 'invoice_header',
  payload: { fields: { invoiceNumber: 'R-7', total: 714 } },
  projectId: 'nordlicht',
  sourceName: 'R-7.pdf',
  submittedAt: '2027-01-02T10:00:00Z',
} as const

it('puts an invoice into the project that the assistant has named', async () => {
  // The list has to be loaded first, as the test reads the result with `getLoaded`.
  await loadRecords(invoices)
  addRecord(projects, { id: 'nordlicht', name: 'Nordlicht', categories: [], temporaryGear: [] })
  await act(async () => render(<ReviewReadInvoices rows={[readInvoice]} onClose={() => {}} />))
  await userEvent.click(screen.getByRole('button', { name: 'Add invoices' }))
  expect(getLoaded(invoices)).toMatchObject([
    { invoiceNumber: 'R-7', linkedProjectId: 'nordlicht', linkedSourceNameSnapshot: 'Nordlicht' },
  ])
})

it('puts an invoice into the books of the company that the assistant has named, whichever are open', async () => {
  await loadRecords(invoices)
  await beginCompanies()
  const { id: companyId } = addCompany({ name: 'Nord Verleih', numbering: {} })
  // Opens another company than the one in the payload; otherwise the test would pass even if the
  // payload were ignored.
  chooseCompany(getCompanies().defaultCompanyId)
  const payload = { fields: { invoiceNumber: 'NV-8', total: 714 }, companyId }
  // The id of the stored invoice is derived from the id of the row, so another row id keeps it
  // apart from the invoice of the first test.
  const row = { ...readInvoice, id: 'of Nord', payload }
  await act(async () => render(<ReviewReadInvoices rows={[row]} onClose={() => {}} />))
  // The company is named in the details just because it is not the active one.
  expect(screen.getByText(/Nord Verleih/)).toBeTruthy()
  await userEvent.click(screen.getByRole('button', { name: 'Add invoices' }))
  const added = getLoaded(invoices).find(({ invoiceNumber }) => invoiceNumber === 'NV-8')
  expect(added).toMatchObject({ companyId })
})
