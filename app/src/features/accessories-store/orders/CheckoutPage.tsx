import { reckonOrder } from '@common/accessories/cart'
import { FileText, Package, Undo2 } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, Notice } from '@/shared/components'
import { OrderLines } from '../cart/OrderLines'
import { OrderSums } from '../cart/OrderSums'
import type { StoreCart } from '../cart/useShoppingCart'
import { priceText } from '../Price'
import { useOrderHindrance } from './useOrderHindrance'
import { useStoreCheckout } from './useStoreCheckout'
import './CheckoutPage.css'

interface CheckoutPageProps {
  cart: StoreCart
  onBrowseStore: () => void
}

/** Shows everything again before somebody pays. */
export function CheckoutPage({ cart, onBrowseStore }: CheckoutPageProps) {
  const { t } = useTranslation()
  const [status, setStatus] = useState('')
  const hindrance = useOrderHindrance()
  const { items, shippingCountry, setCountry } = cart
  const reckoned = reckonOrder(items, shippingCountry)
  const { checkout, isCheckingOut, quoted, forgetQuote } = useStoreCheckout({
    t,
    setStatus,
    cart: items,
    shippingCountry,
    ownTotal: reckoned.totalCents,
  })
  const totals = quoted ?? reckoned
  if (!items.length) {
    return (
      <EmptyState illustration="case" title={t('store.cartEmpty', 'Your cart is empty')}>
        <Button onClick={onBrowseStore}>{t('store.browseStore', 'Browse the store')}</Button>
      </EmptyState>
    )
  }
  return (
    <div className="store-checkout">
      <section className="ui-card" aria-label={t('store.goods', 'Goods')}>
        <OrderLines lines={quoted?.items ?? items} />
      </section>
      <section className="ui-card pay" aria-label={t('store.total', 'Total')}>
        <OrderSums
          totals={totals}
          country={shippingCountry}
          onCountry={(country) => {
            setCountry(country)
            forgetQuote()
          }}
        />
        {status && <Notice tone="warning">{status}</Notice>}
        <Button
          variant="primary"
          busy={isCheckingOut}
          disabledReason={hindrance}
          onClick={() => void checkout()}
        >
          {t('store.orderAndPay', 'Order and pay {sum}', { sum: priceText(totals.totalCents) })}
        </Button>
        {hindrance && <p role="status">{hindrance}</p>}
        <p className="secondary">
          {t(
            'store.payThere',
            'You pay and enter your address on the page of the payment provider. Kelvora never sees your card.',
          )}
        </p>
        <ul>
          <li>
            <Package />
            {t('store.delivery', 'Printed in 1 to 2 days, with you 2 to 7 days later')}
          </li>
          <li>
            <Undo2 />
            <Link to="/terms-of-service#withdrawal">
              {t('store.sendBack', '14 days to send it back, except what carries your text')}
            </Link>
          </li>
          <li>
            <FileText />
            <Link to="/terms-of-service">{t('store.terms', 'The Terms of Service apply')}</Link>
          </li>
        </ul>
      </section>
    </div>
  )
}
