/*
 * Shows the total of a sub-rental and the rows that lead to it. There are two sources: once it was
 * sold on a quote, the amounts and the currency come from that sale; until then they are
 * calculated from the form's values with each render. Heading, total and rows all choose by the
 * same sold value, so they don't mix the two.
 */
import type { SoldRental } from '@/data/quotes'
import { calculateTotals, chargedTaxRate } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { formatSum } from '@/shared/components/sales'
import { formatDateSpan } from '@/shared/utils/dates'
import { formatQuantity } from '@/shared/utils/quantity'
import { currencyUnit } from '@/shared/utils/readAmount'
import { chargedValues, type SubrentalValues, totalsOf } from './subrentalValues'

interface TotalsAsideProps {
  values: SubrentalValues
  /**
   * Null as long as the form's own values decide the price.
   */
  sold: SoldRental | null
}

/** What the sub-rental comes to, beside whatever is being typed. */
export function TotalsAside({ values, sold }: TotalsAsideProps) {
  const { t, locale } = useTranslation()
  // Chooses the heading. A sale is judged by its tax amount, the form's values by the rate that is
  // charged.
  const hasTax = sold ? sold.tax > 0 : chargedTaxRate(values) > 0
  const total = sold?.total ?? totalsOf(values).total_amount
  return (
    <aside className="subrental-totals" aria-label={t('subrentals.price.net', 'Total')}>
      <span className="caps">
        {hasTax ? t('subrentals.price.total', 'Total with VAT') : t('subrentals.price.net', 'Total')}
      </span>
      <output className="huge">
        {formatSum(total, locale)} <small>{currencyUnit(sold?.currency ?? values.currency)}</small>
      </output>
      {sold ? <SoldRows sold={sold} /> : <PriceRows values={values} />}
    </aside>
  )
}

/**
 * The subtotal stands before tax, and the tax has a row of its own only if there is any.
 */
function SoldRows({ sold }: { sold: SoldRental }) {
  const { t, locale } = useTranslation()
  return (
    <dl>
      <div>
        <dt>{t('subrentals.price.sold', 'Sold on {number}', { number: sold.number })}</dt>
        <dd>{formatSum(sold.subtotal, locale)}</dd>
      </div>
      {sold.tax > 0 && (
        <div>
          <dt>{t('subrentals.form.taxRate', 'VAT')}</dt>
          <dd>{formatSum(sold.tax, locale)}</dd>
        </div>
      )}
    </dl>
  )
}

function PriceRows({ values }: { values: SubrentalValues }) {
  const { t, tPlural, locale } = useTranslation()
  // What the lines and days come to by themselves, whereas totalsOf below also respects an agreed
  // price.
  const { days, dailySubtotal, subtotal: live } = calculateTotals(chargedValues(values))
  const { subtotal, tax_amount } = totalsOf(values)
  // While the last day is still empty, the span is written with the first day at both ends.
  const { items = [], start_date: start, end_date: end } = values
  const money = (amount: number) => formatSum(amount, locale)
  const rate = chargedTaxRate(values)
  // What the agreed price adds or takes away. Lines worth 300 with 250 agreed give a row of -50.
  // Below half a cent the row is left out, as that would be shown as zero or is just a rounding
  // remainder of the sums.
  const difference = subtotal - live
  return (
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
  )
}
