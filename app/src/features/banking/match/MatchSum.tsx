import type { ReactNode } from 'react'
import { use } from 'react'
import { useRecord } from '@/core/records'
import { type BestMatch, openAmount, shareOf } from '@/data/banking'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { formatSum } from '@/shared/utils/readAmount'
import { RowsContext } from '../list/columns'

interface MatchSumProps {
  match: BestMatch
  /** What is left of the payment for it. */
  rest: number
  /** What the customer may take off for paying early. */
  discount: number
  /** What a reminder has asked for on top. */
  fees: number
}

/** What a payment and its document come to together, and whether something stays open. */
export function MatchSum({ match, rest, discount, fees }: MatchSumProps) {
  const { t, locale } = useTranslation()
  const { documentOf } = use(RowsContext)
  const skonto = useRecord(invoices, match.kind === 'invoice' ? match.id : '')?.skonto
  const { left } = shareOf(match, rest + discount)
  const line = (label: ReactNode, amount: number) => (
    <p className="line">
      <span>{label}</span>
      {formatSum(amount, locale)}
    </p>
  )
  const skontoName = skonto
    ? t('banking.skonto', 'Skonto, {percent}% within {days} days', {
        percent: String(skonto.percent),
        days: skonto.withinDays,
      })
    : t('banking.skontoTaken', 'Skonto')
  const outcome = left
    ? t('banking.staysOpen', 'Stays open')
    : t('banking.isPaid', '{name} is paid', { name: documentOf(match.kind, match.id).name })
  return (
    <div className="bank-total">
      {line(t('banking.onLine', 'On the bank line'), rest)}
      {discount > 0 && line(skontoName, discount)}
      {fees > 0 && line(t('banking.fees', 'Fees of the reminder'), fees)}
      {!match.isRefund && line(outcome, left || Math.abs(openAmount(match)))}
    </div>
  )
}
