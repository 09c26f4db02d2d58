import { calculateTotals, chargedTaxRate } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { formatSum } from '@/shared/components/sales'
import { formatDateSpan } from '@/shared/utils/dates'
import { formatQuantity } from '@/shared/utils/quantity'
import { currencyUnit } from '@/shared/utils/readAmount'
import { type SubrentalValues, totalsOf } from './subrentalValues'

/** What the sub-rental comes to, beside whatever is being typed. */
export function TotalsAside({ values }: { values: SubrentalValues }) {
  const { t, tPlural, locale } = useTranslation()
  const { days, dailySubtotal, subtotal: live } = calculateTotals(values)
  const { subtotal, tax_amount, total_amount } = totalsOf(values)
  const { items = [], start_date: start, end_date: end, currency } = values
  const money = (amount: number) => formatSum(amount, locale)
  const rate = chargedTaxRate(values)
  const difference = subtotal - live
  return (
    <aside className="subrental-totals" aria-label={t('subrentals.price.net', 'Total')}>
      <span className="caps">
        {rate > 0 ? t('subrentals.price.total', 'Total with VAT') : t('subrentals.price.net', 'Total')}
      </span>
      <output className="huge">
        {money(total_amount)} <small>{currencyUnit(currency)}</small>
      </output>
      <dl>
        <div>
          <dt>
            {t('subrentals.price.aDay', 'A day')}
            <small>
              {tPlural('subrentals.price.lines', items.length, {
                one: '{count} line',
                other: '{count} lines',
              })}
            </small>
          </dt>
          <dd>{money(dailySubtotal)}</dd>
        </div>
        <div>
          <dt>
            {tPlural('subrentals.price.count', days, { one: '{count} day', other: '{count} days' })}
            {start && <small>{formatDateSpan(start, end || start)}</small>}
          </dt>
          <dd>{money(live)}</dd>
        </div>
        {Math.abs(difference) >= 0.005 && (
          <div>
            <dt>{t('subrentals.paper.agreed', 'Agreed price')}</dt>
            <dd>{money(difference)}</dd>
          </div>
        )}
        {rate > 0 && (
          <div>
            <dt>{t('subrentals.price.tax', 'VAT {rate}%', { rate: formatQuantity(rate, locale) })}</dt>
            <dd>{money(tax_amount)}</dd>
          </div>
        )}
      </dl>
    </aside>
  )
}
