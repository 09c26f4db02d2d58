import { customerQuotes } from '@/data/records/customerQuotes'
import { type CustomerSnapshot, invoices } from '@/data/records/invoices'
import { getLoaded, isLoaded } from '../records'

interface Paper {
  day: string | undefined
  customerSnapshot?: CustomerSnapshot | undefined
}

/** Whom the last paper for a company named there: contacts know the company alone. */
export function personAt({ contactId, contact }: CustomerSnapshot): Pick<CustomerSnapshot, 'contact'> {
  if (contact || !contactId) return {}
  const billed = isLoaded(invoices) ? getLoaded(invoices) : []
  const offered = isLoaded(customerQuotes) ? getLoaded(customerQuotes) : []
  const papers: Paper[] = [
    ...billed.map(({ invoiceDate: day, customerSnapshot }) => ({ day, customerSnapshot })),
    ...offered.map(({ issueDate: day, customerSnapshot }) => ({ day, customerSnapshot })),
  ]
  const last = papers
    .filter(({ customerSnapshot: customer }) => customer?.contactId === contactId && customer.contact)
    .toSorted((one, other) => (one.day ?? '').localeCompare(other.day ?? ''))
    .at(-1)
  return last ? { contact: last.customerSnapshot?.contact } : {}
}
