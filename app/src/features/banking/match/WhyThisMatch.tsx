import { dayNumber } from '@common/wallTime'
import { type BestMatch, openAmount } from '@/data/banking'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { useTranslation } from '@/i18n'
import { formatSum } from '@/shared/utils/readAmount'
import './WhyThisMatch.css'

/** What speaks for a document, criterion by criterion. */
export function WhyThisMatch({ line, match }: { line: BankTransaction; match: BestMatch }) {
  const { t, tPlural, locale } = useTranslation()
  const difference = Math.abs(Math.abs(openAmount(match)) - Math.abs(line.amount))
  const days = match.dueDate ? dayNumber(line.bookingDate) - dayNumber(match.dueDate) : null
  const daysText =
    days === null
      ? ''
      : days === 0
        ? t('banking.why.sameDay', 'same day')
        : tPlural('banking.why.days', Math.abs(days), {
            one: '{count} day apart',
            other: '{count} days apart',
          })
  const names: Readonly<Record<string, readonly [name: string, found: string]>> = {
    amountExact: [
      t('banking.why.amount', 'Amount'),
      match.lacksRate
        ? ''
        : difference < 0.005
          ? t('banking.why.equal', 'equal')
          : t('banking.why.differs', 'differs by {amount}', { amount: formatSum(difference, locale) }),
    ],
    referenceMatch: [t('banking.why.number', 'Number'), match.number === match.id ? '' : match.number],
    counterpartyMatch: [t('banking.why.name', 'Name'), match.customerName],
    dateWindow: [t('banking.why.date', 'Date'), daysText],
    ibanMatch: ['IBAN', match.customerIban ? t('banking.why.known', 'known') : ''],
  }
  const near = match.matchReasons.find(({ criterion }) => criterion === 'amountFuzzy')?.contribution ?? 0
  return (
    <div className="bank-reasons">
      <p className="line">
        <b className="text-left">{t('banking.why.title', 'Why this match')}</b>
        <span className="muted">
          {t('banking.why.score', '{score} of 100', { score: Math.round(match.matchScore * 100) })}
        </span>
      </p>
      {match.matchReasons.map(({ criterion, weight, contribution }) => {
        const [name, found] = names[criterion] ?? []
        if (!name) return null
        const value = contribution + (criterion === 'amountExact' ? near : 0)
        return (
          <p key={criterion} className="line">
            <span>{name}</span>
            <span className="clip muted">{found}</span>
            <progress max={weight || 1} value={value} aria-hidden="true" />
            <b>{Math.round(value * 100)}</b>
          </p>
        )
      })}
    </div>
  )
}
