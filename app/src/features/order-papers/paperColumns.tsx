import type { CustomerSnapshot } from '@/data/records/invoices'
import type { Translate } from '@/i18n'
import type { ListColumn } from '@/shared/components/ListPage'
import { formatDate } from '@/shared/utils/dates'
import { OrderPaperStatus } from './OrderPaperStatus'

interface OrderPaper {
  customerSnapshot?: CustomerSnapshot
  lineItems?: readonly { description?: string }[]
  status?: string
  createdAt?: string
}

interface PaperFacts<Paper> {
  numberOf: (paper: Paper) => string
  dayOf: (paper: Paper) => string | null | undefined
}

/** The columns that both lists have. First line and day tell several papers for one customer apart. */
export const paperColumns = <Paper extends OrderPaper>(
  t: Translate,
  { numberOf, dayOf }: PaperFacts<Paper>,
) => {
  const number: ListColumn<Paper> = {
    id: 'number',
    label: t('invoices.list.number', 'Number'),
    width: 128,
    onPhone: 'below',
    cell: numberOf,
  }
  const customer: ListColumn<Paper> = {
    id: 'customer',
    label: t('invoices.list.customer', 'Customer'),
    onPhone: 'name',
    cell: ({ customerSnapshot }) =>
      customerSnapshot?.name || t('invoices.list.noCustomer', 'No customer yet'),
  }
  const subject: ListColumn<Paper> = {
    id: 'subject',
    from: 780,
    cell: ({ lineItems }) => lineItems?.[0]?.description?.split('\n')[0] ?? '',
  }
  const status: ListColumn<Paper> = {
    id: 'status',
    label: t('invoices.list.status', 'Status'),
    width: 170,
    onPhone: 'detail',
    cell: (paper) => <OrderPaperStatus status={paper.status} isAlone />,
  }
  const day: ListColumn<Paper> = {
    id: 'day',
    label: t('orderPapers.day', 'Date'),
    width: 96,
    from: 560,
    cell: (paper) => formatDate(dayOf(paper) || paper.createdAt),
  }
  return { number, customer, subject, status, day }
}
