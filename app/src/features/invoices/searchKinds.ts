/*
 * Makes invoices searchable by number, customer, reference, amount and text. Invoices that aren't
 * deleted yield one entry, `matchInvoice` compares its fields with the search terms, and a hit
 * becomes a link to the invoice's page.
 */
import { ReceiptText } from 'lucide-react'
import { amountField, fieldMatcher, searchKind } from '@/core/search'
import { type Invoice, invoices } from '@/data/records/invoices'
import { formatDate } from '@/shared/utils/dates'

/**
 * Number and customer name carry the highest weight, notes the lowest given here. The line
 * descriptions are joined into one text, so a hit in them doesn't say which line it came from.
 */
const matchInvoice = fieldMatcher((invoice: Invoice) => [
  { key: 'number', value: invoice.invoiceNumber, weight: 2 },
  { key: 'client', value: invoice.customerSnapshot?.name, weight: 2 },
  { key: 'contact', value: invoice.customerSnapshot?.contact, weight: 1.5 },
  { key: 'reference', value: invoice.customerReference, weight: 1.5 },
  amountField(invoice.total, invoice.currency),
  { key: 'details', value: invoice.lineItems?.map(({ description }) => description).join(', ') },
  { key: 'notes', value: invoice.notes, weight: 0.8 },
])

export const searchKinds = [
  searchKind<Invoice>({
    id: 'invoice',
    title: (t) => t('navigation.pages.invoices', 'Invoices'),
    icon: ReceiptText,
    order: 77,
    page: '/accounting/invoices',
    records: invoices,
    entriesOf: (invoice) => (invoice.deleted ? [] : [invoice]),
    match: matchInvoice,
    fieldNames: (t) => ({ number: t('search.matchField.number', 'Number') }),
    // The name joins number and customer, leaving out what is missing; with neither, the word
    // "Invoice" stands in.
    toResult: ({ id, invoiceNumber, invoiceDate, customerSnapshot, linkedSourceNameSnapshot }, { t }) => ({
      id,
      name:
        [invoiceNumber, customerSnapshot?.name].filter(Boolean).join(', ') ||
        t('navigation.pages.invoice', 'Invoice'),
      to: `/accounting/invoices/${encodeURIComponent(id)}`,
      place: linkedSourceNameSnapshot ?? formatDate(invoiceDate),
      client: customerSnapshot?.name,
      date: invoiceDate,
    }),
  }),
]
