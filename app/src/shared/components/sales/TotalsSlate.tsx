import type { Totals } from '@common/sales/totals'
import { useTranslation } from '@/i18n'
import { formatQuantity } from '@/shared/utils/quantity'
import { Slate, SlateCell } from '..'
import { formatSum } from './figures'

interface TotalsSlateProps {
  totals: Totals
  currency: string
}

/** What a paper comes to, above its form. */
export function TotalsSlate({ totals, currency }: TotalsSlateProps) {
  const { t, locale } = useTranslation()
  const taxed = totals.perRate.filter(({ taxAmount }) => taxAmount)
  return (
    <Slate>
      <SlateCell
        caption={
          taxed.length ? t('invoices.total.withTax', 'Total with VAT') : t('invoices.total.all', 'Total')
        }
        unit={currency}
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
    </Slate>
  )
}
