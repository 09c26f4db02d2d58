import { useAddressBook } from '@/core/contacts'
import { useLoaded } from '@/core/records'
import { customerQuotes } from '@/data/records/customerQuotes'
import { type CustomerSnapshot, invoices } from '@/data/records/invoices'
import { LinkedDocumentsPanel, LinkedInvoicesPanel } from '@/shared/components/sales'

/** What was offered and invoiced to somebody. All papers are read for it, so it may appear later than the rest. */
export function ContactInvoices({ contactId }: { contactId: string }) {
  const { find } = useAddressBook()
  // Once issued, a paper goes on naming a contact that went into this one.
  const ofContact = <Paper extends { customerSnapshot?: CustomerSnapshot }>(papers: readonly Paper[]) =>
    papers.flatMap((paper) =>
      find(paper.customerSnapshot?.contactId)?.id === contactId
        ? { ...paper, customerSnapshot: { ...paper.customerSnapshot, contactId } }
        : [],
    )
  const source = { sourceKind: 'customer', sourceId: contactId }
  return (
    <>
      <LinkedInvoicesPanel {...source} documents={ofContact(useLoaded(invoices))} />
      <LinkedDocumentsPanel {...source} docKind="quote" documents={ofContact(useLoaded(customerQuotes))} />
    </>
  )
}
