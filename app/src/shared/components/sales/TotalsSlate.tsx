import type { RateTotals, Totals } from '@common/sales/totals'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { formatQuantity } from '@/shared/utils/quantity'
import { currencyUnit } from '@/shared/utils/readAmount'
import { Slate, SlateCell } from '..'
import { formatSum } from './figures'

interface TotalsSlateProps {
  totals: Pick<Totals, 'subtotal' | 'total'> & {
    perRate: readonly Pick<RateTotals, 'rate' | 'taxAmount'>[]
  }
  currency: string
  /** Further cells, such as the day until which it has to be paid. */
  children?: ReactNode
}

/** What a paper comes to, above its form. */
export function TotalsSlate({ totals, currency, children }: TotalsSlateProps) {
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
      {children}
    </Slate>
  )
}
