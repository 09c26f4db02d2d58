import { ArrowRight } from 'lucide-react'
import { createContext, use } from 'react'
import { isBankFee, suggestionFloor } from '@/data/banking'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { type Translate, useTranslation } from '@/i18n'
import { type ListColumn, useListContext } from '@/shared/components/ListPage'
import { Marked } from '@/shared/components/Marked'
import { Sum } from '@/shared/components/Sum'
import { classNames } from '@/shared/utils/classNames'
import { formatNearDay } from '@/shared/utils/dates'
import type { BankRows } from './useBankBooks'
import './columns.css'

/** What rows have to know besides their own line. */
export const RowsContext = createContext<BankRows>({
  matchesOf: () => [],
  isReady: false,
  linksOf: () => [],
  documentOf: () => ({ name: '', detail: '', to: '' }),
})

/** "+271.20" and "−71.40": only money that came has a sign and a colour of its own. */
export function SignedAmount({ amount, currency }: { amount: number; currency?: string }) {
  return (
    <b className={classNames('bank-amount', amount > 0 && 'is-income')}>
      {amount > 0 && '+'}
      <Sum amount={amount} currency={currency} />
    </b>
  )
}

function Payment({ line }: { line: BankTransaction }) {
  const { t } = useTranslation()
  const { query } = useListContext()
  const { counterparty, purposeText } = line
  return (
    <span className="clip">
      <b>
        <Marked text={counterparty || purposeText || t('banking.line', 'Bank line')} query={query} />
      </b>
      {counterparty && purposeText && (
        <span className="bank-purpose">
          <Marked text={purposeText} query={query} />
        </span>
      )}
    </span>
  )
}

/** The document that belongs to a payment, or probably does, or what is known without one. */
function DocumentCell({ line }: { line: BankTransaction }) {
  const { t } = useTranslation()
  const { linksOf, matchesOf, isReady, documentOf } = use(RowsContext)
  const links = linksOf(line)
  const isSuggested = line.status === 'suggested' && !links.length
  if (isSuggested && !isReady) return null
  // Of others the import has found nothing; looking again in each row would make scrolling slow.
  const [best] = isSuggested ? matchesOf(line) : []
  const shown = links.length
    ? links.map(({ entityType, entityId }) => documentOf(entityType, entityId).name).join(', ')
    : best && best.matchScore >= suggestionFloor && documentOf(best.kind, best.id).name
  if (shown) {
    return (
      <span className="bank-document">
        <ArrowRight aria-hidden="true" />
        <span className="clip">{shown}</span>
      </span>
    )
  }
  return (
    <span className="clip muted">
      {line.status === 'ignored'
        ? t('banking.status.ignored', 'Ignored')
        : isBankFee(line)
          ? t('banking.looksLikeFee', 'Looks like a bank fee')
          : line.amount < 0
            ? t('banking.noReceipt', 'No receipt yet')
            : t('banking.noInvoice', 'No invoice yet')}
    </span>
  )
}

function Score({ line }: { line: BankTransaction }) {
  const { linksOf, matchesOf, isReady } = use(RowsContext)
  if (!isReady || line.status !== 'suggested' || linksOf(line).length) return null
  const score = matchesOf(line)[0]?.matchScore ?? 0
  return score >= suggestionFloor ? <b>{Math.round(score * 100)}</b> : null
}

export const bankColumnsOf = (t: Translate, thisYear: string): readonly ListColumn<BankTransaction>[] => [
  {
    id: 'bookingDate',
    label: t('banking.field.date', 'Date'),
    width: 76,
    isNumber: true,
    onPhone: 'below',
    isSortable: true,
    cell: ({ bookingDate }) => formatNearDay(bookingDate, thisYear),
  },
  {
    id: 'counterparty',
    label: t('banking.line', 'Bank line'),
    onPhone: 'name',
    isSortable: true,
    cell: (line) => <Payment line={line} />,
  },
  {
    id: 'amount',
    label: '€',
    width: 108,
    isNumber: true,
    onPhone: 'end',
    isSortable: true,
    cell: ({ amount, currency }) => <SignedAmount amount={amount} currency={currency} />,
  },
  {
    id: 'document',
    label: t('banking.field.document', 'Invoice or receipt'),
    width: 150,
    onPhone: 'detail',
    cell: (line) => <DocumentCell line={line} />,
  },
  {
    id: 'score',
    label: t('banking.field.match', 'Match'),
    width: 48,
    isNumber: true,
    from: 560,
    cell: (line) => <Score line={line} />,
  },
]
