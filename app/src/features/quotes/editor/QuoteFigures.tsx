import { computeQuoteTotals, depositAmount } from '@common/sales/quotes'
import { dayNumber } from '@common/wallTime'
import { useMemo } from 'react'
import { mostOf, orderedLines } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { SlateCell } from '@/shared/components'
import { formatSum, TotalsSlate } from '@/shared/components/sales'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'

/** What it comes to, what it may come to, and until when it holds. */
export function QuoteFigures({ quote }: { quote: Quote }) {
  const { t, locale } = useTranslation()
  const { date } = useDayFormats()
  const { currency = 'EUR', validUntil, acceptedAt } = quote
  const { totals, most } = useMemo(() => {
    const { perRate, ...sums } = computeQuoteTotals(quote, { lineItems: orderedLines(quote) })
    return {
      totals: { ...sums, perRate: perRate.map(({ rate, vat }) => ({ rate, taxAmount: vat })) },
      most: acceptedAt ? sums.total : mostOf(quote),
    }
  }, [quote, acceptedAt])
  const deposit = depositAmount(quote.deposit, totals.total)
  return (
    <TotalsSlate totals={totals} currency={currency}>
      {most !== totals.total && (
        <SlateCell caption={t('quotes.editor.most', 'At most')}>{formatSum(most, locale)}</SlateCell>
      )}
      {deposit > 0 && (
        <SlateCell caption={t('quotes.deposit.title', 'Deposit')}>{formatSum(deposit, locale)}</SlateCell>
      )}
      {validUntil && !acceptedAt && (
        <SlateCell caption={t('quotes.list.validUntil', 'Valid until')}>
          {date(dayNumber(validUntil))}
        </SlateCell>
      )}
    </TotalsSlate>
  )
}
