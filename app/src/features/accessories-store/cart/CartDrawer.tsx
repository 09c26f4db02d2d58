import { mostOfOneLine, reckonOrder } from '@common/accessories/cart'
import { Minus, Plus, Trash2 } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '@/i18n'
import { Button, Drawer, EmptyState, IconButton, Notice } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import { useOrderHindrance } from '../orders/useOrderHindrance'
import { OrderLines, type ShownLine } from './OrderLines'
import { OrderSums } from './OrderSums'
import type { StoreCart } from './useShoppingCart'
import './CartDrawer.css'

interface CartDrawerProps {
  cart: StoreCart
  /** Somebody came back from the payment provider without having paid. */
  isUnpaid: boolean
  onCheckout: () => void
  onClose: () => void
}

export function CartDrawer({ cart, isUnpaid, onCheckout, onClose }: CartDrawerProps) {
  const { t } = useTranslation()
  const { items, shippingCountry } = cart
  const hindrance = useOrderHindrance()
  const checkout = useRef<HTMLButtonElement>(null)
  return (
    <Drawer
      isOpen
      initialFocus={checkout} // not the first bin
      width={420}
      title={t('store.cart', 'Cart')}
      onClose={onClose}
      className="store-cart"
      actions={
        items.length > 0 && (
          <div className="grow">
            <OrderSums
              totals={reckonOrder(items, shippingCountry)}
              country={shippingCountry}
              onCountry={cart.setCountry}
            />
            <Button ref={checkout} variant="primary" disabledReason={hindrance} onClick={onCheckout}>
              {t('store.checkout', 'Checkout')}
            </Button>
            {hindrance && <p className="secondary">{hindrance}</p>}
          </div>
        )
      }
    >
      {isUnpaid && items.length > 0 && (
        <Notice>{t('store.unpaid', 'Nothing was paid. Your cart is as you left it.')}</Notice>
      )}
      {items.length ? (
        <OrderLines lines={items} renderQuantity={(line) => <QuantityButtons line={line} cart={cart} />} />
      ) : (
        <EmptyState
          illustration="case"
          title={t('store.cartEmpty', 'Your cart is empty')}
          description={t(
            'store.cartEmptyText',
            'Choose something, and it waits here, also without an account.',
          )}
        >
          <Button onClick={onClose}>{t('store.browseStore', 'Browse the store')}</Button>
        </EmptyState>
      )}
    </Drawer>
  )
}

/** The last piece has a bin in place of the minus. */
function QuantityButtons({ line, cart }: { line: ShownLine; cart: StoreCart }) {
  const { t } = useTranslation()
  const { id = '', quantity } = line
  const isLast = quantity <= 1
  const remove = () => {
    const onClick = cart.remove(id)
    const message = t('store.removed', 'Taken out of the cart')
    showToast({ topic: 'cart', message, action: { label: t('actions.undo', 'Undo'), onClick } })
  }
  return (
    <span className="store-quantity">
      <IconButton
        icon={isLast ? Trash2 : Minus}
        label={isLast ? t('store.remove', 'Remove') : t('ui.stepper.less', 'One less')}
        onClick={() => (isLast ? remove() : cart.setQuantity(id, quantity - 1))}
      />
      <b aria-live="polite">{quantity}</b>
      <IconButton
        icon={Plus}
        label={t('ui.stepper.more', 'One more')}
        disabled={quantity >= mostOfOneLine}
        onClick={() => cart.setQuantity(id, quantity + 1)}
      />
    </span>
  )
}
