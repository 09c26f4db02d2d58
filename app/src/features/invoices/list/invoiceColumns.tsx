/*
 * Defines the columns of the invoice list and draws their cells. The definitions are built from a
 * translate function and the current year alone. What depends on the whole list, namely open
 * amounts, today and locks, reaches the cells through the InvoiceMoney context, so the list has to
 * stand inside its provider. Without one the defaults apply, and no invoice counts as open or
 * locked. Cells that need the context or a hook are components; the rest return their content
 * directly.
 */
import { createContext, useContext } from 'react'
import { daysLate, type InvoiceSort } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { type Translate, useTranslation } from '@/i18n'
import type { ListColumn } from '@/shared/components/ListPage'
import { Sum } from '@/shared/components/Sum'
import { InvoiceStatus } from '@/shared/components/sales'
import { formatNearDay } from '@/shared/utils/dates'
import { DunningBadge, ImportedChip, LockChip, RecurringMark } from './RowBadges'

interface Money {
  /** What is still to be paid, by invoice. */
  open: ReadonlyMap<string, number>
  today: string
  /** Names of the devices that have one open. */
  locks: ReadonlyMap<string, string>
}

/** What rows have to know of the whole list. */
export const InvoiceMoney = createContext<Money>({
  open: new Map(),
  today: '',
  locks: new Map(),
})

/**
 * An invoice missing from the map counts as having nothing open. Its lateness is worked out from
 * that same amount, so status and open sum in a row can't disagree.
 */
function useMoney(invoice: Invoice) {
  const { open, today } = useContext(InvoiceMoney)
  const amount = open.get(invoice.id) ?? 0
  return { open: amount, lateBy: daysLate(invoice, amount, today) }
}

/** What an invoice is for: its source, else its first line. */
export const subjectOf = ({ linkedSourceNameSnapshot, lineItems }: Invoice): string =>
  linkedSourceNameSnapshot || lineItems?.[0]?.description?.split('\n')[0] || ''

/** What the columns sort by; months are the usual order. */
export const sortOf: Readonly<Record<string, InvoiceSort['column']>> = {
  number: 'invoiceNumber',
  due: 'dueDate',
  total: 'total',
}

/**
 * The ids of the sortable columns, `number`, `due` and `total`, are also the keys of `sortOf`. A
 * further sortable column needs an entry there, or looking it up gives undefined.
 */
export const invoiceColumnsOf = (t: Translate, thisYear: string): readonly ListColumn<Invoice>[] => [
  {
    id: 'status',
    isPhoneOnly: true,
    onPhone: 'start',
    // The same cell as in `state` further down; this column is for phones alone, where the status
    // stands at the start.
    cell: (invoice) => <StatusCell invoice={invoice} />,
  },
  {
    id: 'number',
    isSortable: true,
    label: t('invoices.list.number', 'Number'),
    width: 112,
    onPhone: 'below',
    cell: (invoice) => <NumberCell invoice={invoice} />,
  },
  {
    id: 'customer',
    label: t('invoices.list.customer', 'Customer'),
    onPhone: 'name',
    // `||` lets an empty name fall back to the text too, not just a missing one.
    cell: ({ customerSnapshot }) =>
      customerSnapshot?.name || t('invoices.list.noCustomer', 'No customer yet'),
  },
  {
    id: 'subject',
    onPhone: 'detail',
    from: 780,
    // Most rows are their text alone.
    cell: (invoice) =>
      invoice.dunningStage || invoice.recurringScheduleId || invoice.importedFrom ? (
        <SubjectCell invoice={invoice} />
      ) : (
        subjectOf(invoice)
      ),
  },
  {
    id: 'state',
    label: t('invoices.list.status', 'Status'),
    width: 130,
    from: 560,
    cell: (invoice) => <StatusCell invoice={invoice} />,
  },
  {
    id: 'due',
    isSortable: true,
    label: t('invoices.list.due', 'Due'),
    width: 84,
    isNumber: true,
    from: 780,
    // With "2027" as this year, 2027-01-19 becomes "19.1.", while 2026-12-20 keeps its year as
    // "20.12.2026". A missing due date gives an empty text.
    cell: ({ dueDate }) => formatNearDay(dueDate, thisYear),
  },
  {
    id: 'open',
    label: t('invoices.list.open', 'Open €'),
    width: 92,
    isNumber: true,
    from: 560,
    cell: (invoice) => <OpenCell invoice={invoice} />,
  },
  {
    id: 'total',
    isSortable: true,
    label: t('invoices.list.total', 'Total €'),
    width: 96,
    isNumber: true,
    onPhone: 'end',
    // A missing total is shown as zero, whereas the open column stays empty when nothing is open.
    cell: (invoice) => (
      <b>
        <Sum amount={invoice.total ?? 0} currency={invoice.currency} />
      </b>
    ),
  },
]

function StatusCell({ invoice }: { invoice: Invoice }) {
  // Compared with undefined below, because a device without a name is an empty string and still
  // holds a lock.
  const device = useContext(InvoiceMoney).locks.get(invoice.id)
  return (
    <>
      <InvoiceStatus invoice={invoice} {...useMoney(invoice)} />
      {device !== undefined && <LockChip device={device} />}
    </>
  )
}

/**
 * The subject column uses this when a dunning stage, a schedule or an import is set, and plain
 * text otherwise. A new mark added here has to be added to that condition as well, or rows with no
 * other mark won't show it.
 */
function SubjectCell({ invoice }: { invoice: Invoice }) {
  const { open } = useMoney(invoice)
  return (
    <span className="line">
      <span className="clip">{subjectOf(invoice)}</span>
      <ImportedChip invoice={invoice} />
      <RecurringMark invoice={invoice} />
      <DunningBadge invoice={invoice} open={open} />
    </span>
  )
}

function NumberCell({ invoice }: { invoice: Invoice }) {
  const { t } = useTranslation()
  return (
    <span className="clip muted">{invoice.invoiceNumber || t('invoices.list.noNumber', 'No number')}</span>
  )
}

function OpenCell({ invoice }: { invoice: Invoice }) {
  const { open } = useMoney(invoice)
  return open ? <Sum amount={open} currency={invoice.currency} /> : null
}
