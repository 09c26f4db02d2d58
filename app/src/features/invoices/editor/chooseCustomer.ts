import { getIssuer } from '@/core/companies'
import { findContact, getContacts } from '@/core/contacts'
import { personAt } from '@/core/invoices'
import { getRecord, updateRecord } from '@/core/records'
import { customerSnapshotFromContact, termsOfContact } from '@/data/invoices'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import type { InvoiceModel } from './useInvoiceModel'

/** Takes the customer from the address book, with the terms that were agreed with them. */
export function chooseCustomer({ change, invoice }: InvoiceModel, contactId: string): void {
  const contact = findContact(contactId)
  if (!contact) return
  const snapshot = customerSnapshotFromContact(contact, getContacts(), getIssuer(invoice))
  change(({ customerSnapshot }) => ({
    customerSnapshot: {
      ...snapshot,
      ...personAt(snapshot),
      ...(customerSnapshot?.projectNameAtCreation && {
        projectNameAtCreation: customerSnapshot.projectNameAtCreation,
      }),
    },
    ...termsOfContact(contact, getContacts()),
  }))
  const sheet = invoice.linkedTimesheetId && getRecord(timesheetProjects, invoice.linkedTimesheetId)
  // The next invoice of the same work goes to the same customer.
  if (sheet && !sheet.customerContactId)
    updateRecord(timesheetProjects, sheet.id, { customerContactId: contact.id }, { isAutomatic: true })
}
