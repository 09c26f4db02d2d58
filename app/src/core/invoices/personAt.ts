import { customerQuotes } from '@/data/records/customerQuotes'
import { type CustomerSnapshot, invoices } from '@/data/records/invoices'
import { getLoaded, isLoaded } from '../records'

interface Paper {
  day: string | undefined
  projectId?: string | null | undefined
  customerSnapshot?: CustomerSnapshot | undefined
}

/** Whom the last paper for a company named there, first of all that of the same project: contacts know the company alone. */
export function personAt(
  { contactId, contact }: CustomerSnapshot,
  project?: string | null,
): Pick<CustomerSnapshot, 'contact'> {
  if (contact || !contactId) return {}
  const billed = isLoaded(invoices) ? getLoaded(invoices) : []
  const offered = isLoaded(customerQuotes) ? getLoaded(customerQuotes) : []
  const papers: Paper[] = [
    ...billed.map(({ invoiceDate: day, linkedProjectId: projectId, customerSnapshot }) => ({
      day,
      projectId,
      customerSnapshot,
    })),
    ...offered.map(({ issueDate: day, projectId, customerSnapshot }) => ({
      day,
      projectId,
      customerSnapshot,
    })),
  ]
  const isOfProject = ({ projectId }: Paper) => Number(!!project && projectId === project)
  const last = papers
    .filter(({ customerSnapshot: customer }) => customer?.contactId === contactId && customer.contact)
    .toSorted(
      (one, other) => isOfProject(one) - isOfProject(other) || (one.day ?? '').localeCompare(other.day ?? ''),
    )
    .at(-1)
  return last ? { contact: last.customerSnapshot?.contact } : {}
}
