import type { AccessoriesOrder } from '@/data/accessories/services/accessoriesOrders'
import { useTranslation } from '@/i18n'
import { Button, StatusMark } from '@/shared/components'
import { OrderLines, type ShownLine } from '../cart/OrderLines'
import { priceText } from '../Price'
import './OrderPlaced.css'

interface OrderPlacedProps {
  /** Missing until the payment provider has confirmed it: coming back to this page proves nothing. */
  order: AccessoriesOrder | undefined
  /** The goods that wait in the cart until the payment is known. */
  lines: readonly ShownLine[]
  onBack: () => void
}

/** The thanks after the payment, with what was ordered. */
export function OrderPlaced({ order, lines, onBack }: OrderPlacedProps) {
  const { t } = useTranslation()
  return (
    <section className="ui-card store-placed" aria-live="polite">
      <header>
        <span className={order ? 'is-done' : 'muted'}>
          <StatusMark level={order ? 'full' : 'half'} />
        </span>
        <div>
          <h2>
            {order
              ? t('store.ordered', 'Thank you, it’s ordered')
              : t('store.confirming', 'Payment is being confirmed')}
          </h2>
          <p className="secondary">
            {order
              ? t('store.delivery', 'Printed in 1 to 2 days, with you 2 to 7 days later')
              : t(
                  'store.confirmingText',
                  'This takes a moment. You can leave this page; your cart stays until then.',
                )}
          </p>
        </div>
      </header>
      <OrderLines lines={order?.items ?? lines} />
      <footer>
        <span className="muted grow">
          {order && (
            <>
              {t('store.orderPaid', 'Order {number}, {sum} paid', {
                number: order.number,
                sum: priceText(order.total_cents),
              })}
              {', '}
              {order.shipping_cents
                ? t('store.ofShipping', '{sum} of it for shipping', { sum: priceText(order.shipping_cents) })
                : t('store.freeShipping', 'Free shipping')}
            </>
          )}
        </span>
        <Button onClick={onBack}>{t('store.back', 'Back to the store')}</Button>
      </footer>
    </section>
  )
}
