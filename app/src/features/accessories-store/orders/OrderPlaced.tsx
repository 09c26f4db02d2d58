/*
 * Shows how an order stands after the payment: title, text, status mark, goods and sum all follow
 * from `order`. `wordsFor` picks the two texts, while the component derives the mark and the
 * wording of the sum from the same status, so both must agree on which statuses count as paid.
 * Until there is an order, the list falls back to `lines`, and number, sum and shipping are left
 * out.
 */
import type { AccessoriesOrder } from '@/data/accessories/services/accessoriesOrders'
import { type Translate, useTranslation } from '@/i18n'
import { Button, StatusMark } from '@/shared/components'
import { OrderLines, type ShownLine } from '../cart/OrderLines'
import { priceText } from '../Price'
import './OrderPlaced.css'

interface OrderPlacedProps {
  /** Missing until the payment provider has confirmed it: coming back to this page proves nothing. */
  order: AccessoriesOrder | undefined
  /** The goods that wait in the cart until the payment is known. */
  lines: readonly ShownLine[]
  /** Puts the goods in the cart again, where their payment came to nothing. */
  onAgain: (() => void) | undefined
  onBack: () => void
}

/** What becomes of the order, in words. */
function wordsFor(order: AccessoriesOrder | undefined, t: Translate): [title: string, text: string] {
  // Has to come first, as the checks below read `order.status` without a guard.
  if (!order) {
    return [
      t('store.confirming', 'Payment is being confirmed'),
      t('store.confirmingText', 'This takes a moment. You can leave this page; your cart stays until then.'),
    ]
  }
  if (order.status === 'pending') {
    return [
      t('store.atBank', 'Waiting for your bank'),
      t(
        'store.atBankText',
        'Your order is placed. Some banks take days to pay; it is printed once the money is there.',
      ),
    ]
  }
  if (order.status === 'cancelled') {
    return [
      t('store.failed', 'The payment didn’t go through'),
      t('store.failedText', 'Nothing was charged. Put the goods in the cart again to pay in another way.'),
    ]
  }
  // Whatever is neither pending nor cancelled ends here, so a further status would read as a
  // thank-you until it gets a branch above. `isPaid` below draws the same line.
  return [
    t('store.ordered', 'Thank you, it’s ordered'),
    t('store.delivery', 'Printed in 1 to 2 days, with you 2 to 7 days later'),
  ]
}

/** The thanks after the payment, with what was ordered. */
export function OrderPlaced({ order, lines, onAgain, onBack }: OrderPlacedProps) {
  const { t } = useTranslation()
  const isCanceled = order?.status === 'cancelled'
  // A missing order is not paid: `!!order` is false before the status is read.
  const isPaid = !!order && order.status !== 'pending' && !isCanceled
  // Used where the order is not paid: struck for a cancelled one, half for a pending one and also
  // for none at all.
  const openLevel = isCanceled ? 'struck' : 'half'
  const [title, text] = wordsFor(order, t)
  // `aria-live` has screen readers read out the new words when the status changes while the page
  // is open. In the footer a `shipping_cents` of 0 is falsy and reads as free shipping.
  return (
    <section className="ui-card store-placed" aria-live="polite">
      <header>
        <span className={isPaid ? 'is-done' : 'muted'}>
          <StatusMark level={isPaid ? 'full' : openLevel} />
        </span>
        <div>
          <h2>{title}</h2>
          <p className="secondary">{text}</p>
        </div>
      </header>
      <OrderLines lines={order?.items ?? lines} />
      <footer>
        <span className="muted grow">
          {order && (
            <>
              {isPaid
                ? t('store.orderPaid', 'Order {number}, {sum} paid', {
                    number: order.number,
                    sum: priceText(order.total_cents),
                  })
                : t('store.orderOpen', 'Order {number}, {sum}', {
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
        {onAgain && (
          <Button variant="primary" onClick={onAgain}>
            {t('store.again', 'Put in the cart again')}
          </Button>
        )}
        <Button onClick={onBack}>{t('store.back', 'Back to the store')}</Button>
      </footer>
    </section>
  )
}
