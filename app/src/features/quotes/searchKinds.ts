import { FileText } from 'lucide-react'
import { projectNameOf } from '@/core/quotes/projectNameOf'
import { amountField, fieldMatcher, searchKind } from '@/core/search'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { formatDate } from '@/shared/utils/dates'

const matchQuote = fieldMatcher((quote: Quote) => [
  { key: 'number', value: quote.quoteNumber, weight: 2 },
  { key: 'client', value: quote.customerSnapshot?.name, weight: 2 },
  { key: 'contact', value: quote.customerSnapshot?.contact, weight: 1.5 },
  { key: 'reference', value: quote.poNumber, weight: 1.5 },
  amountField(quote.total, quote.currency),
  { key: 'details', value: quote.lineItems?.map(({ description }) => description).join(', ') },
  { key: 'notes', value: quote.publicNotes, weight: 0.8 },
])

export const searchKinds = [
  searchKind<Quote>({
    id: 'quote',
    title: (t) => t('navigation.pages.quotes', 'Quotes'),
    icon: FileText,
    order: 76,
    page: '/accounting/quotes',
    records: customerQuotes,
    entriesOf: (quote) => (quote.deletedAt ? [] : [quote]),
    match: matchQuote,
    fieldNames: (t) => ({ number: t('search.matchField.number', 'Number') }),
    toResult: (quote, { t }) => {
      const { id, quoteNumber, issueDate, customerSnapshot } = quote
      return {
        id,
        name:
          [quoteNumber, customerSnapshot?.name].filter(Boolean).join(', ') ||
          t('navigation.pages.quote', 'Quote'),
        to: `/accounting/quotes/${encodeURIComponent(id)}`,
        place: projectNameOf(quote) ?? formatDate(issueDate),
        client: customerSnapshot?.name,
        date: issueDate,
      }
    },
  }),
]
