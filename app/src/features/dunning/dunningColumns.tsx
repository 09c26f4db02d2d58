/*
 * Describes the columns of the dunning list and the row type they read. The labels are translated
 * when the columns are built, so they must be built again when the language changes. The cells
 * format the values of a row, and the one for the next letter is left to DunningDueCell.
 */
import type { DunningRow } from '@/data/dunning'
import type { Translate, TranslatePlural } from '@/i18n'
import type { ListColumn } from '@/shared/components/ListPage'
import { Sum } from '@/shared/components/Sum'
import { DunningDueCell } from './DunningDueCell'

/** A row of the worklist has the id of its invoice. */
export interface DunningEntry extends DunningRow {
  id: string
  /**
   * Empty where the stage has no name.
   */
  currentStageName: string
}

export const dunningColumnsOf = (
  t: Translate,
  tPlural: TranslatePlural,
): readonly ListColumn<DunningEntry>[] => [
  {
    id: 'number',
    label: t('invoices.list.number', 'Number'),
    width: 108,
    from: 780,
    cell: ({ invoice }) => <span className="clip muted">{invoice.invoiceNumber}</span>,
  },
  {
    id: 'customer',
    label: t('invoices.list.customer', 'Customer'),
    onPhone: 'name',
    // On a phone this is the name of the row, so the invoice number steps in for a missing
    // customer.
    cell: ({ invoice }) => invoice.customerSnapshot?.name || invoice.invoiceNumber || '',
  },
  {
    id: 'late',
    label: t('dunning.list.late', 'Late'),
    width: 72,
    from: 560,
    onPhone: 'detail',
    cell: ({ daysOverdue }) =>
      tPlural('dunning.list.days', daysOverdue, { one: '{count} day', other: '{count} days' }),
  },
  {
    id: 'stage',
    label: t('dunning.list.last', 'Last letter'),
    width: 124,
    from: 780,
    // The dash also replaces an empty name, not just a missing one.
    cell: ({ currentStageName }) => <span className="clip muted">{currentStageName || '—'}</span>,
  },
  {
    id: 'due',
    label: t('dunning.list.next', 'Next letter'),
    width: 136,
    onPhone: 'below',
    cell: (row) => <DunningDueCell t={t} row={row} />,
  },
  {
    id: 'total',
    label: t('invoices.list.total', 'Total €'),
    width: 96,
    isNumber: true,
    from: 780,
    // A missing total is shown as 0.
    cell: ({ invoice }) => <Sum amount={invoice.total ?? 0} currency={invoice.currency} />,
  },
  {
    id: 'open',
    label: t('invoices.list.open', 'Open €'),
    width: 92,
    isNumber: true,
    onPhone: 'end',
    // What is still unpaid, which can be less than the total.
    cell: ({ invoice, openAmount }) => (
      <b>
        <Sum amount={openAmount} currency={invoice.currency} />
      </b>
    ),
  },
]
