/*
 * Sums up bills by how long they have been due and shows the total and four age bands side by side
 * in one slate. The sums are worked out on each render from the bills handed in and the current
 * day, so nothing is kept here that could go stale. Only the band over 60 days changes its look,
 * and only while its sum is above zero.
 */
import { payablesAging } from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell } from '@/shared/components'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatSum } from '@/shared/utils/readAmount'

/** What is owed, and how long it has been due. */
export function PayablesOverview({ bills }: { bills: readonly Expense[] }) {
  const { t, locale } = useTranslation()
  const aging = payablesAging(bills, useToday())
  const money = (amount: number) => formatSum(amount, locale)
  return (
    <Slate>
      <SlateCell caption={t('expenses.payables.title', 'Outstanding payables')} unit="€">
        {money(aging.total)}
      </SlateCell>
      <SlateCell caption={t('expenses.payables.current', 'Not due yet')}>{money(aging.current)}</SlateCell>
      <SlateCell caption={t('expenses.payables.d30', '1–30 days')}>{money(aging.d1_30)}</SlateCell>
      <SlateCell caption={t('expenses.payables.d60', '31–60 days')}>{money(aging.d31_60)}</SlateCell>
      <SlateCell
        caption={t('expenses.payables.later', 'Over 60 days')}
        className={aging.d60plus > 0 ? 'is-error' : undefined}
      >
        {money(aging.d60plus)}
      </SlateCell>
    </Slate>
  )
}
