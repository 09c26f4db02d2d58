import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { addContact, mergeContacts } from '@/core/contacts'
import { addRecord, loadRecords } from '@/core/records'
import { invoices } from '@/data/records/invoices'
import { PagesContext } from '@/shared/contexts/registries'
import { ContactInvoices } from './ContactInvoices'

it('lists also what was invoiced to a contact that went into this one', async () => {
  await loadRecords(invoices)
  const { id: survivorId } = addContact({ name: 'Hallig Film' })
  const { id: goes } = addContact({ name: 'Film Hallig' })
  const { id: other } = addContact({ name: 'Halde' })
  for (const contactId of [survivorId, goes, other]) {
    addRecord(invoices, {
      invoiceNumber: contactId,
      status: 'sent',
      customerSnapshot: { contactId },
    } as never)
  }
  await mergeContacts({ ops: [{ survivorId, sourceIds: [goes] }], idMap: new Map([[goes, survivorId]]) })
  render(
    <MemoryRouter>
      <PagesContext value={[{ path: '/accounting/invoices/:id' }] as never}>
        <ContactInvoices contactId={survivorId} />
      </PagesContext>
    </MemoryRouter>,
  )
  expect(screen.getAllByRole('listitem')).toHaveLength(2)
  expect(screen.queryByText(other)).toBeNull()
})
