import { useLoaded } from '@/core/records'
import { invoices } from '@/data/records/invoices'
import { LinkedInvoicesPanel } from '@/shared/components/sales'

/** What was invoiced to somebody. All invoices are read for it, so it may appear later than the rest. */
export const ContactInvoices = ({ contactId }: { contactId: string }) => (
  <LinkedInvoicesPanel documents={useLoaded(invoices)} sourceKind="customer" sourceId={contactId} />
)
