/*
 * Defines the columns of the cash ledger and the small cells they draw. Each row is a ledger row
 * that already carries its running balance, so nothing is summed here. The cells format it for the
 * current locale, and the text cell also marks what the list is being searched for.
 */
import { Lock } from 'lucide-react'
import type { CashLedgerRow } from '@/data/cashbook'
import { isCashEntryLocked } from '@/data/records/cashBookEntries'
import { type Translate, useTranslation } from '@/i18n'
import { type ListColumn, useListContext } from '@/shared/components/ListPage'
import { Marked } from '@/shared/components/Marked'
import { classNames } from '@/shared/utils/classNames'
import { formatSum } from '@/shared/utils/readAmount'
import './columns.css'

/** "+271.20" and "−71.40" */
export function CashAmount({ row }: { row: Pick<CashLedgerRow, 'amountGross' | 'direction'> }) {
  const { locale } = useTranslation()
  // The sign comes from the direction alone, and any direction other than 'in' gets a minus. The
  // amount is printed behind it as it stands, so a negative amount would show two signs.
  const isIn = row.direction === 'in'
  return (
    <b className={classNames('cash-amount', isIn && 'is-in')}>
      {isIn ? '+' : '−'}
      {formatSum(row.amountGross, locale)}
    </b>
  )
}

/**
 * Marks a balance below zero with a class of its own; exactly zero is not marked.
 */
function Balance({ row }: { row: CashLedgerRow }) {
  const { locale } = useTranslation()
  return (
    <span className={classNames(row.runningBalance < 0 && 'cash-short')}>
      {formatSum(row.runningBalance, locale)}
    </span>
  )
}

/**
 * The counterparty is left out when the description already contains it, so a name is not shown
 * twice: "Rent Miller" with "Miller" shows the description only. The comparison minds upper and
 * lower case, so "miller" would still be shown.
 */
function Text({ row }: { row: CashLedgerRow }) {
  const { t } = useTranslation()
  const { query } = useListContext()
  const { description, counterparty, isReversal } = row
  return (
    <span className="clip">
      <b>
        {isReversal && `${t('kassenbuch.reversal', 'Reversal')}: `}
        <Marked text={description} query={query} />
      </b>
      {counterparty && !description.includes(counterparty) && (
        <span className="cash-who">
          <Marked text={counterparty} query={query} />
        </span>
      )}
    </span>
  )
}

function LockMark({ row }: { row: CashLedgerRow }) {
  const { t } = useTranslation()
  return (
    isCashEntryLocked(row) && (
      <Lock className="cash-lock" role="img" aria-label={t('kassenbuch.locked', 'Locked')} />
    )
  )
}

/**
 * Takes the translator as an argument, since the labels depend on the language; a caller has to
 * build the columns again when it changes.
 */
export const cashColumnsOf = (t: Translate): readonly ListColumn<CashLedgerRow>[] => [
  {
    id: 'number',
    label: t('kassenbuch.field.number', 'No.'),
    width: 48,
    isNumber: true,
    from: 560,
    cell: ({ belegNr }) => belegNr,
  },
  {
    id: 'day',
    label: t('kassenbuch.field.date', 'Date'),
    width: 56,
    isNumber: true,
    onPhone: 'detail',
    // Cuts day and month out of the text without making a Date, so no time zone can shift the day.
    // For YYYY-03-05 the slices are "05" and "03", Number drops the zeros, and the cell reads
    // "5.3." without the year.
    cell: ({ entryDate }) => `${Number(entryDate.slice(8, 10))}.${Number(entryDate.slice(5, 7))}.`,
  },
  {
    id: 'text',
    label: t('kassenbuch.field.description', 'What for'),
    onPhone: 'name',
    cell: (row) => <Text row={row} />,
  },
  { id: 'lock', width: 24, from: 560, cell: (row) => <LockMark row={row} /> },
  {
    id: 'amount',
    label: '€',
    width: 100,
    isNumber: true,
    onPhone: 'end',
    cell: (row) => <CashAmount row={row} />,
  },
  {
    id: 'balance',
    label: t('kassenbuch.balance', 'In the till'),
    width: 100,
    isNumber: true,
    onPhone: 'below',
    cell: (row) => <Balance row={row} />,
  },
]
