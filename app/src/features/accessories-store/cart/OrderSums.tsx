import type { OrderTotals } from '@common/accessories/cart'
import { freeShippingFrom, isShippedTo } from '@common/accessories/shipping'
import { useMemo } from 'react'
import { useTranslation } from '@/i18n'
import { Combobox } from '@/shared/components'
import { countryOptions } from '@/shared/utils/countries'
import { Price, priceText } from '../Price'
import './OrderSums.css'

interface OrderSumsProps {
  totals: OrderTotals
  country: string
  onCountry: (country: string) => void
}

/** What an order costs, and where it goes. */
export function OrderSums({ totals, country, onCountry }: OrderSumsProps) {
  const { t, locale } = useTranslation()
  const { goodsCents, shippingCents, totalCents } = totals
  const countries = useMemo(() => countryOptions(locale).filter(({ value }) => isShippedTo(value)), [locale])
  return (
    <div className="store-sums">
      <div>
        <span>{t('store.goods', 'Goods')}</span>
        <Price cents={goodsCents} />
      </div>
      <div>
        <Combobox
          label={t('store.shippingTo', 'Shipping to')}
          required
          options={countries}
          value={country}
          onChange={(next) => next && onCountry(next)}
        />
        {shippingCents ? <Price cents={shippingCents} /> : <b>{t('store.freeShipping', 'Free shipping')}</b>}
      </div>
      <div className="total">
        <span>
          <b>{t('store.total', 'Total')}</b> <small className="muted">{t('store.withVat', 'with VAT')}</small>
        </span>
        <Price cents={totalCents} />
      </div>
      {shippingCents > 0 && (
        <p className="secondary">
          {t('store.untilFree', '{sum} more, and shipping is free.', {
            sum: priceText(freeShippingFrom * 100 - goodsCents),
          })}
        </p>
      )}
    </div>
  )
}
