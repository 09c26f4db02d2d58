import { mostOfOneLine, reckonOrder } from '@common/accessories/cart'
import { Minus, Plus, Trash2 } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button, Drawer, EmptyState, IconButton } from '@/shared/components'
import { useOrderHindrance } from '../orders/useOrderHindrance'
import { OrderLines, type ShownLine } from './OrderLines'
import { OrderSums } from './OrderSums'
import type { StoreCart } from './useShoppingCart'
import './CartDrawer.css'

interface CartDrawerProps {
  cart: StoreCart
  onCheckout: () => void
  onClose: () => void
}

export function CartDrawer({ cart, onCheckout, onClose }: CartDrawerProps) {
  const { t } = useTranslation()
  const { items, shippingCountry } = cart
  const hindrance = useOrderHindrance()
  return (
    <Drawer
      isOpen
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
            <Button variant="primary" disabledReason={hindrance} onClick={onCheckout}>
              {t('store.checkout', 'Checkout')}
            </Button>
            {hindrance && <p className="secondary">{hindrance}</p>}
          </div>
        )
      }
    >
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

/** At one piece the minus is a bin. */
function QuantityButtons({ line, cart }: { line: ShownLine; cart: StoreCart }) {
  const { t } = useTranslation()
  const { id = '', quantity } = line
  const isLast = quantity <= 1
  return (
    <span className="store-quantity">
      <IconButton
        icon={isLast ? Trash2 : Minus}
        label={isLast ? t('store.remove', 'Remove') : t('ui.stepper.less', 'One less')}
        onClick={() => cart.setQuantity(id, quantity - 1)}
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
