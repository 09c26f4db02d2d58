import { projectNameOf } from '@/core/quotes/projectNameOf'
import { listStatusOf, worthOf } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import type { Translate } from '@/i18n'
import { useTranslation } from '@/i18n'
import type { ListColumn } from '@/shared/components/ListPage'
import { formatSum, QuoteStatusMark } from '@/shared/components/sales'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit } from '@/shared/utils/readAmount'

/** What the columns sort by. */
export const sortOf: Readonly<Record<string, 'quoteNumber' | 'validUntil' | 'total'>> = {
  number: 'quoteNumber',
  until: 'validUntil',
  total: 'total',
}

/** What a quote is for: its project, else its first line. */
const subjectOf = (quote: Quote): string =>
  projectNameOf(quote) || quote.lineItems?.[0]?.description?.split('\n')[0] || ''

export const quoteColumnsOf = (t: Translate): readonly ListColumn<Quote>[] => [
  { id: 'status', isPhoneOnly: true, onPhone: 'start', cell: (quote) => <StatusCell quote={quote} /> },
  {
    id: 'number',
    isSortable: true,
    label: t('invoices.list.number', 'Number'),
    width: 128,
    onPhone: 'below',
    cell: ({ quoteNumber }) => quoteNumber ?? '',
  },
  {
    id: 'customer',
    label: t('invoices.list.customer', 'Customer'),
    onPhone: 'name',
    cell: ({ customerSnapshot }) =>
      customerSnapshot?.name || t('invoices.list.noCustomer', 'No customer yet'),
  },
  { id: 'subject', onPhone: 'detail', from: 780, cell: subjectOf },
  {
    id: 'state',
    label: t('invoices.list.status', 'Status'),
    width: 150,
    from: 560,
    cell: (quote) => <StatusCell quote={quote} />,
  },
  {
    id: 'until',
    isSortable: true,
    label: t('quotes.list.validUntil', 'Valid until'),
    width: 96,
    isNumber: true,
    from: 780,
    cell: ({ validUntil }) => formatDate(validUntil),
  },
  {
    id: 'total',
    isSortable: true,
    label: t('invoices.filter.total', 'Total'),
    width: 120,
    isNumber: true,
    onPhone: 'end',
    cell: (quote) => <TotalCell quote={quote} />,
  },
]

const StatusCell = ({ quote }: { quote: Quote }) => (
  <QuoteStatusMark
    hasNumber={!!quote.quoteNumber}
    isStorno={!!quote.cancelsQuoteId}
    status={listStatusOf(quote, useToday())}
  />
)

function TotalCell({ quote }: { quote: Quote }) {
  const { locale } = useTranslation()
  return `${formatSum(worthOf(quote), locale)} ${currencyUnit(quote.currency)}`
}
