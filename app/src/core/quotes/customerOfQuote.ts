import { asClient } from '@/data/contacts'
import { customerSnapshotFromContact, termsOfContact } from '@/data/invoices'
import { withMarkup } from '@/data/quotes'
import type { Contact } from '@/data/records/contacts'
import type { Quote } from '@/data/records/customerQuotes'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { getIssuer } from '../companies'
import { findContact, getContacts } from '../contacts'
import { personAt } from '../invoices'
import { getQuoteSettings } from './quoteSettings'

/** Private customers see what they pay, and papers speak the customer's language. */
export const followCustomer = (
  customerSnapshot: CustomerSnapshot,
  { customerSnapshot: before, companyId }: Pick<Quote, 'customerSnapshot' | 'companyId'>,
): Partial<Quote> => ({
  customerSnapshot,
  customerId: customerSnapshot.contactId ?? null,
  // The register answered for that id alone.
  ...(customerSnapshot.ustIdNr !== before?.ustIdNr && { viesValidatedAt: null }),
  ...(customerSnapshot.customerLanguage !== before?.customerLanguage && {
    language: customerSnapshot.customerLanguage ?? getIssuer({ companyId }).language,
  }),
  ...(customerSnapshot.customerType === 'consumer' && { displayMode: 'gross' }),
})

/** What a project says of the customer of a quote, who may be in no address book. */
export function clientOfQuote({ customerId, customerSnapshot }: Quote): ReturnType<typeof asClient> {
  const contact = findContact(customerId)
  return contact ? asClient(contact) : { client: customerSnapshot?.name ?? '', productionContactId: '' }
}

/** The lines of a quote at the markup of its customer. What somebody typed on this quote counts more. */
export function linesFor(contact: Contact | undefined, quote: Quote): Pick<Quote, 'lineItems'> {
  const { lineItems = [], markupPercent } = quote
  const usual = contact?.defaultMarkupPercent ?? getQuoteSettings(quote).markupPercent
  return (markupPercent ?? null) === null ? { lineItems: withMarkup(lineItems, usual) } : {}
}

/** What a quote takes over from somebody of the address book, with all that was agreed with them. */
export function customerFrom(contact: Contact, quote: Quote): Partial<Quote> {
  const known = customerSnapshotFromContact(contact, getContacts(), getIssuer(quote))
  const { customerReference: poNumber } = termsOfContact(contact, getContacts())
  return {
    ...followCustomer({ ...known, ...personAt(known) }, quote),
    ...(poNumber && { poNumber }),
    ...linesFor(contact, quote),
  }
}
