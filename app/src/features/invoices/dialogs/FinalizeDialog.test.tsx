/*
 * Renders the finalize dialog over created drafts and checks which fields, warnings and focus it
 * shows before an invoice gets its number. Most tests first write what the business says of itself
 * into the preferences, then spread the draft with a customer, a service date and lines, so that
 * just the point in question is left open. The model passes on what it is given and stores
 * nothing, so a test that needs another state renders again with another invoice.
 */
import { act, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Suspense } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { createInvoice } from '@/core/invoices'
import { createProject } from '@/core/projects'
import { addRecord, loadRecords, updateSingle } from '@/core/records'
import { customerQuotes } from '@/data/records/customerQuotes'
import { expenses } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import { preferences } from '@/data/records/preferences'
import { endInitialLoads, expectSync } from '@/data/sync/listeners/initialLoads'
import { updatePublicStatus } from '@/data/sync/syncEngine'
import type { InvoiceModel } from '../editor/useInvoiceModel'
import { FinalizeDialog } from './FinalizeDialog'

const address = { street: 'Lindenhof 3', postalCode: '24103', city: 'Kiel', countryCode: 'DE' }

/**
 * Only these three members of the model exist here, hence the cast. Code under the dialog that
 * reads another member gets undefined in these tests.
 */
const dialogFor = (invoice: Invoice, set: (fields: Partial<Invoice>) => void = () => {}) => (
  <Suspense>
    <FinalizeDialog
      model={{ invoice, set, setCustomer: () => {} } as unknown as InvoiceModel}
      onFill={() => {}}
      onClose={() => {}}
    />
  </Suspense>
)

it('asks who writes the invoice as soon as it is known that nobody has said it elsewhere', async () => {
  const made = await createInvoice(null)
  if (!('invoice' in made)) throw new Error('No invoice was made')
  // While the first exchange is still expected, the details of the business may yet arrive, so the
  // dialog must not ask for them.
  expectSync('mira')
  await act(async () => render(dialogFor(made.invoice), { wrapper: MemoryRouter }))
  // The field for the service date is awaited first. Otherwise the absence checked next would also
  // hold for a dialog that has not rendered yet.
  expect(await screen.findByLabelText('Service from')).toBeVisible()
  expect(screen.queryByLabelText('Your name or that of your business')).toBeNull()
  // The dialog stays open while the first exchange ends. The seller's fields have to appear by
  // themselves, without a new render from the test.
  act(() => {
    endInitialLoads('mira', true)
    updatePublicStatus()
  })
  expect(await screen.findByLabelText('Your name or that of your business')).toBeVisible()
})

it('lets nobody pass over a warning by Enter in the last field that was missing', async () => {
  // The tax number is left out on purpose: it is the last missing field, the one in which Enter is
  // pressed.
  const financials = { iban: 'DE02120300000000202051' }
  updateSingle(preferences, { companyName: 'Mira Vehling', impressum: address, financials } as never)
  const made = await createInvoice(null)
  if (!('invoice' in made)) throw new Error('No invoice was made')
  // The rate of 100 is what raises the warning. It shows only once the tax number has been typed,
  // as doubts wait until nothing is missing.
  const invoice: Invoice = {
    ...made.invoice,
    leistungsdatumStart: '2026-12-20',
    customerSnapshot: { ...address, name: 'Fjordlys' },
    lineItems: [{ id: 'l', description: 'Day', quantity: 1, unitPrice: 480, taxRate: 100 }],
  }
  await act(async () => render(dialogFor(invoice), { wrapper: MemoryRouter }))
  await userEvent.type(await screen.findByLabelText('Tax number or VAT ID'), '20/418/07263')
  expect(await screen.findByText('It charges 100% VAT. Is that right?')).toBeVisible()
  // The focus is still in the text field, so Enter submits the form from there. Instead of
  // finalizing, the dialog moves the focus to the way back.
  await userEvent.keyboard('{Enter}')
  expect(screen.getByRole('button', { name: 'Back to draft' })).toHaveFocus()
})

it('takes no Enter for a yes where a source of the invoice has changed since', async () => {
  const financials = { iban: 'DE02120300000000202051', steuernummer: '20/418/07263' }
  updateSingle(preferences, { companyName: 'Mira Vehling', impressum: address, financials } as never)
  await loadRecords(expenses)
  // The expense says 60 while the line made from it below bills 40. That difference is the change
  // the dialog has to report.
  const { id: expenseId } = addRecord(expenses, { vendor: 'Taxi', amountOriginal: 60 })
  const made = await createInvoice(null)
  if (!('invoice' in made)) throw new Error('No invoice was made')
  const sourceRef = { kind: 'expense', id: expenseId }
  const invoice: Invoice = {
    ...made.invoice,
    leistungsdatumStart: '2026-12-20',
    customerSnapshot: { ...address, name: 'Fjordlys' },
    lineItems: [{ id: 'l', description: 'Taxi', quantity: 1, unitPrice: 40, taxRate: 19, sourceRef }],
  }
  render(dialogFor(invoice), { wrapper: MemoryRouter })
  expect(await screen.findByText('Taxi has changed since')).toBeVisible()
  // The comparison with the source ends after the dialog has opened, so the focus moves a moment
  // later and has to be waited for.
  await waitFor(() => expect(screen.getByRole('button', { name: 'Back to draft' })).toHaveFocus())
})

it('asks about days that the project no longer has, but for those that were worked', async () => {
  const financials = { iban: 'DE02120300000000202051', steuernummer: '20/418/07263' }
  updateSingle(preferences, { companyName: 'Mira Vehling', impressum: address, financials } as never)
  // The project has its days from 20 to 22 December, while the invoice below names the 15th as its
  // day of service.
  const shootingPeriods = [{ id: 'p', start: '2026-12-20', end: '2026-12-22' }]
  const project = createProject({
    name: 'Ufer',
    shootSchedule: { prepPeriods: [], shootingPeriods, returnDays: [] },
  })
  const made = await createInvoice(null)
  if (!('invoice' in made)) throw new Error('No invoice was made')
  const line = { id: 'l', description: 'Day', quantity: 1, unitPrice: 480, taxRate: 19 }
  const invoice: Invoice = {
    ...made.invoice,
    linkedProjectId: project.id,
    leistungsdatumStart: '2026-12-15',
    customerSnapshot: { ...address, name: 'Fjordlys' },
    lineItems: [line],
  }
  const { rerender } = render(dialogFor(invoice), { wrapper: MemoryRouter })
  expect(await screen.findByText(/^Its project has other days by now/)).toBeVisible()
  // With a time entry on the line the days count as worked, so they may differ from the schedule
  // and the same dates raise no warning.
  rerender(dialogFor({ ...invoice, lineItems: [{ ...line, timeEntryIds: ['day'] }] }))
  expect(screen.queryByText(/^Its project has other days by now/)).toBeNull()
})

it('says before the number that the paper would lack the name of its customer', async () => {
  const financials = { iban: 'DE02120300000000202051', steuernummer: '20/418/07263' }
  updateSingle(preferences, { companyName: 'Mira Vehling', impressum: address, financials } as never)
  const made = await createInvoice(null)
  if (!('invoice' in made)) throw new Error('No invoice was made')
  // All that the law asks for is filled in, so the dialog gets as far as the doubts, and the
  // letters of the customer's name are the one under test.
  const invoice: Invoice = {
    ...made.invoice,
    leistungsdatumStart: '2026-12-20',
    customerSnapshot: { ...address, name: '東京 Film' },
    lineItems: [{ id: 'l', description: 'Day', quantity: 1, unitPrice: 480, taxRate: 19 }],
  }
  render(dialogFor(invoice), { wrapper: MemoryRouter })
  expect(await screen.findByText(/^The paper has no letters for 東京 Film\./)).toBeVisible()
})

it('names what the invoice gives away, but no texts of its quote', async () => {
  const financials = { iban: 'DE02120300000000202051', steuernummer: '20/418/07263' }
  updateSingle(preferences, { companyName: 'Mira Vehling', impressum: address, financials } as never)
  await loadRecords(customerQuotes)
  const text = { id: 'text', description: 'See you on set', quantity: 1, unitPrice: 0, taxRate: 19 }
  const day = { ...text, id: 'day', description: 'Day', unitPrice: 480 }
  // The quote holds the same line as free text. The invoice's copy lacks that kind, so it can only
  // be recognized through the quote in sourceRefs.
  addRecord(customerQuotes, { id: 'q', lineItems: [{ ...text, kind: 'freetext' }] })
  const made = await createInvoice(null)
  if (!('invoice' in made)) throw new Error('No invoice was made')
  // Two lines cost nothing: the text, which the quote explains, and the crane, which it does not
  // know.
  const invoice: Invoice = {
    ...made.invoice,
    sourceRefs: [{ kind: 'quote', id: 'q' }],
    leistungsdatumStart: '2026-12-20',
    customerSnapshot: { ...address, name: 'Fjordlys' },
    lineItems: [day, text, { ...text, id: 'crane', description: 'Crane' }],
  }
  const { rerender } = render(dialogFor(invoice), { wrapper: MemoryRouter })
  // The whole text is compared, not just a part, which proves that the line from the quote is not
  // listed beside the crane.
  expect((await screen.findByText(/costs 0.00/)).textContent).toBe('This costs 0.00: Crane')
  rerender(dialogFor({ ...invoice, lineItems: [day, text] }))
  expect(screen.queryByText(/costs 0.00/)).toBeNull()
})

// The columns are the words for the test's name, whether the issuer is a small business, the label
// of the remedy, and the treatment it should set.
it.each([
  ['shows VAT', false, 'Show VAT', 'standard'],
  ['names a small business', true, 'Show no VAT', 'kleinunternehmer'],
])('%s on a copy of an invoice abroad for a customer at home', async (_, isSmall, remedy, taxTreatment) => {
  const financials = {
    iban: 'DE02120300000000202051',
    steuernummer: '20/418/07263',
    isKleinunternehmer: isSmall,
  }
  updateSingle(preferences, { companyName: 'Mira Vehling', impressum: address, financials } as never)
  const made = await createInvoice(null)
  if (!('invoice' in made)) throw new Error('No invoice was made')
  // Issuer and customer are both in Germany, so reverse charge does not fit. This is what a copy
  // carries along when its customer is exchanged.
  const invoice: Invoice = {
    ...made.invoice,
    taxTreatment: 'reverse_charge',
    leistungsdatumStart: '2026-12-20',
    customerSnapshot: { ...address, name: 'Fjordlys' },
    lineItems: [{ id: 'l', description: 'Day', quantity: 1, unitPrice: 480, taxRate: 19 }],
  }
  // Keeps the fields of the latest call to set, since the model itself does not apply them.
  let changed: Partial<Invoice> = {}
  render(
    dialogFor(invoice, (fields) => {
      changed = fields
    }),
    { wrapper: MemoryRouter },
  )
  await userEvent.click(await screen.findByRole('button', { name: remedy }))
  // Only the treatment is handed over. The line already has a rate of 19, so showing VAT needs no
  // new lines.
  expect(changed).toEqual({ taxTreatment })
})
