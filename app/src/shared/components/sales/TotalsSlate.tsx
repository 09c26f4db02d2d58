import { roundMoney } from '@common/money'
import type { RateTotals, Totals } from '@common/sales/totals'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { formatQuantity } from '@/shared/utils/quantity'
import { currencyUnit } from '@/shared/utils/readAmount'
import { Slate, SlateCell } from '..'
import { formatSum } from './figures'

interface TotalsSlateProps {
  totals: Pick<Totals, 'subtotal' | 'total'> & {
    perRate: readonly (Pick<RateTotals, 'rate' | 'taxAmount'> &
      Partial<Pick<RateTotals, 'basis' | 'preDiscountBasis'>>)[]
  }
  /** What the discount on everything takes off, net and below 0; without it, what the totals say of that. */
  discount?: number
  currency: string
  /** Further cells, such as the day until which it has to be paid. */
  children?: ReactNode
}

const discountIn = ({ perRate }: TotalsSlateProps['totals']) =>
  roundMoney(perRate.reduce((sum, { basis = 0, preDiscountBasis = 0 }) => sum + basis - preDiscountBasis, 0))

/** What a paper comes to, above its form. */
export function TotalsSlate({ totals, currency, children, discount = discountIn(totals) }: TotalsSlateProps) {
  const { t, locale } = useTranslation()
  const taxed = totals.perRate.filter(({ taxAmount }) => taxAmount)
  return (
    <Slate className="ui-card">
      <SlateCell
        caption={
          taxed.length ? t('invoices.total.withTax', 'Total with VAT') : t('invoices.total.all', 'Total')
        }
        unit={currencyUnit(currency)}
      >
        {formatSum(totals.total, locale)}
      </SlateCell>
      <SlateCell caption={t('invoices.total.net', 'Net')}>{formatSum(totals.subtotal, locale)}</SlateCell>
      {taxed.map(({ rate, taxAmount }) => (
        <SlateCell
          key={rate}
          caption={t('invoices.total.tax', 'VAT {rate}%', { rate: formatQuantity(rate, locale) })}
        >
          {formatSum(taxAmount, locale)}
        </SlateCell>
      ))}
      {discount !== 0 && (
        <SlateCell caption={t('invoices.total.discount', 'Discount')}>
          {formatSum(discount, locale)}
        </SlateCell>
      )}
      {children}
    </Slate>
  )
}
