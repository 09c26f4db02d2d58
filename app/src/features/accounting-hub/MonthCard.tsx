/*
 * Sums up the current month on one card: income, costs, open receivables and a small chart of
 * recent months. Everything hangs on the day from useToday, which gives the month key, the list of
 * months and the date that decides what is overdue. The two memos recompute only when the day, the
 * month or the books change.
 */
import { ChevronRight } from 'lucide-react'
import { useMemo } from 'react'
import { Link } from 'react-router'
import { useMoneyBooks } from '@/core/ledger'
import { computeOpenReceivables, incomeByMonth } from '@/data/accounting/overview'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatSum } from '@/shared/utils/readAmount'
import { IncomeChart } from './IncomeChart'
import { monthsUntil } from './monthsUntil'

/**
 * The heading in the card says "Last six months" in words, so a change here needs a change of that
 * text too.
 */
const shownMonths = 6

/** The month so far, what customers owe, and the months before. */
export function MonthCard() {
  const { t, locale } = useTranslation()
  const books = useMoneyBooks()
  const today = useToday()
  const month = today.slice(0, 7)
  // For "2025-03" monthsUntil gives "2024-10" up to "2025-03", oldest first.
  const months = useMemo(() => incomeByMonth(monthsUntil(month, shownMonths), books), [month, books])
  const { openTotal, overdueTotal } = useMemo(
    () => computeOpenReceivables(books.invoices, today),
    [books, today],
  )
  const money = (amount: number) => formatSum(amount, locale)
  // The current month stands last in the list, so its figures are read from the end instead of
  // being computed again.
  const now = months.at(-1)
  const name = new Date(`${month}-15T12:00:00`).toLocaleDateString(locale, { month: 'long' })
  return (
    <section className="ui-card hub-month" aria-label={t('accountingHub.money', 'Money')}>
      <Slate>
        <SlateCell
          caption={
            <>
              <i className="in" /> {t('accountingHub.in', 'Income, {month}', { month: name })}
            </>
          }
          unit="€"
        >
          {money(now?.income ?? 0)}
        </SlateCell>
        <SlateCell
          caption={
            <>
              <i className="out" /> {t('accountingHub.out', 'Costs, {month}', { month: name })}
            </>
          }
          unit="€"
        >
          {money(now?.expense ?? 0)}
        </SlateCell>
        <SlateCell className="open" caption={t('accountingHub.open', 'Open')} unit="€">
          {money(openTotal)}
        </SlateCell>
      </Slate>
      <div className="line">
        <h2 className="grow">{t('accountingHub.sixMonths', 'Last six months')}</h2>
        {overdueTotal > 0 && (
          <span className="overdue">
            {t('accountingHub.overdue', '{amount} € overdue', { amount: money(overdueTotal) })}
          </span>
        )}
        <Link to="/accounting/overview">
          {t('navigation.pages.accountingOverview', 'Overview')} <ChevronRight aria-hidden="true" />
        </Link>
      </div>
      <IncomeChart months={months} current={month} height={180} />
    </section>
  )
}
