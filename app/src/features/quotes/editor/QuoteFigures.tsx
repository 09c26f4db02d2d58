import { roundMoney } from '@common/money'
import { computeQuoteTotals, depositAmount } from '@common/sales/quotes'
import { useMemo } from 'react'
import { mostOf, orderedLines } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { SlateCell } from '@/shared/components'
import { formatSum, TotalsSlate } from '@/shared/components/sales'
import { formatDate } from '@/shared/utils/dates'

/** What a quote comes to, what it may come to, and until when it holds. */
export function QuoteFigures({ quote }: { quote: Quote }) {
  const { t, locale } = useTranslation()
  const { currency = 'EUR', validUntil, acceptedAt } = quote
  const { totals, most, discount } = useMemo(() => {
    const lineItems = orderedLines(quote)
    const { perRate, ...sums } = computeQuoteTotals(quote, { lineItems })
    const before = computeQuoteTotals({ ...quote, globalDiscount: null }, { lineItems })
    return {
      totals: { ...sums, perRate: perRate.map(({ rate, vat }) => ({ rate, taxAmount: vat })) },
      most: acceptedAt ? sums.total : mostOf(quote),
      discount: roundMoney(sums.subtotal - before.subtotal),
    }
  }, [quote, acceptedAt])
  const deposit = depositAmount(quote.deposit, totals.total)
  return (
    <TotalsSlate totals={totals} currency={currency} discount={Math.min(0, discount)}>
      {most !== totals.total && (
        <SlateCell caption={t('quotes.editor.most', 'At most')}>{formatSum(most, locale)}</SlateCell>
      )}
      {deposit > 0 && (
        <SlateCell caption={t('quotes.deposit.title', 'Deposit')}>{formatSum(deposit, locale)}</SlateCell>
      )}
      {validUntil && !acceptedAt && (
        <SlateCell caption={t('quotes.list.validUntil', 'Valid until')}>{formatDate(validUntil)}</SlateCell>
      )}
    </TotalsSlate>
  )
}
