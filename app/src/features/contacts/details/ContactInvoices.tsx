import { useAddressBook } from '@/core/contacts'
import { useLoaded } from '@/core/records'
import { invoices } from '@/data/records/invoices'
import { LinkedInvoicesPanel } from '@/shared/components/sales'

/** What was invoiced to somebody. All invoices are read for it, so it may appear later than the rest. */
export function ContactInvoices({ contactId }: { contactId: string }) {
  const { find } = useAddressBook()
  // Once issued, an invoice goes on naming a contact that went into this one.
  const documents = useLoaded(invoices).flatMap((invoice) =>
    find(invoice.customerSnapshot?.contactId)?.id === contactId
      ? { ...invoice, customerSnapshot: { ...invoice.customerSnapshot, contactId } }
      : [],
  )
  return <LinkedInvoicesPanel documents={documents} sourceKind="customer" sourceId={contactId} />
}
