import { ReceiptText } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import type { AccessoriesOrder } from '@/data/accessories/services/accessoriesOrders'
import { useAuthState } from '@/data/auth'
import { type Translate, useTranslation } from '@/i18n'
import { Button, ButtonLink, EmptyState, PageHeader } from '@/shared/components'
import type { AuthSlice } from '@/shared/contexts/appContexts'
import { useTopLine } from '@/shared/contexts/topLine'
import type { StoreCart } from './cart/useShoppingCart'
import { CheckoutPage } from './orders/CheckoutPage'
import { OrderHistory } from './orders/OrderHistory'
import { OrderPlaced } from './orders/OrderPlaced'
import { useOrders } from './orders/useOrders'
import { Shop } from './shop/Shop'
import './AccessoriesStorePage.css'

interface AccessoriesStorePageProps {
  t: Translate
  cart: StoreCart
  auth: AuthSlice['auth']
}

const store = '/store'
const checkoutAddress = `${store}?tab=checkout`
const ordersAddress = `${store}?tab=orders`
const signInFor = (address: string) => `/signin?from=${encodeURIComponent(address)}`

/** The shop, and the way to the payment provider and back: the address says where one is. */
export function AccessoriesStorePage({ t, cart, auth }: AccessoriesStorePageProps) {
  const navigate = useNavigate()
  const [parameters] = useSearchParams()
  const result = parameters.get('checkout')
  const placedId = result === 'success' ? (parameters.get('order') ?? '') : null
  const { orders, isLoading, isError } = useOrders(cart, placedId)
  const placed = orders.find(({ id }) => id === placedId)
  const earlier = orders.filter(({ id }) => id !== placedId)
  const toShop = () => void navigate(store)
  const again = (order: AccessoriesOrder) => {
    cart.putBack(order)
    void navigate(checkoutAddress)
  }
  const onAgain = (order: AccessoriesOrder) => (cart.canPutBack(order) ? () => again(order) : undefined)
  const isSignedIn = auth.status === 'signedIn'
  const { isKnown } = useAuthState()
  const tab = parameters.get('tab')

  if (placedId !== null) {
    return (
      <Section title={t('navigation.pages.accessories', 'Accessories')}>
        <OrderPlaced order={placed} lines={cart.items} onAgain={placed && onAgain(placed)} onBack={toShop} />
        {earlier.length > 0 && (
          <section className="earlier">
            <h2>{t('store.earlierOrders', 'Earlier orders')}</h2>
            <OrderHistory orders={earlier} loading={isLoading} error={isError} t={t} onAgain={onAgain} />
          </section>
        )}
      </Section>
    )
  }
  if (tab === 'orders') {
    return (
      <Section title={t('store.yourOrders', 'Your orders')}>
        {isKnown && !isSignedIn ? (
          <EmptyState icon={ReceiptText} title={t('store.ordersNeedAccount', 'Sign in to see your orders')}>
            <ButtonLink variant="primary" to={signInFor(ordersAddress)}>
              {t('account.signIn.title', 'Sign in')}
            </ButtonLink>
            <Button onClick={toShop}>{t('store.browseStore', 'Browse the store')}</Button>
          </EmptyState>
        ) : (
          <OrderHistory
            orders={orders}
            loading={isLoading || !isKnown}
            error={isError}
            t={t}
            onAgain={onAgain}
            onBrowseStore={toShop}
          />
        )}
      </Section>
    )
  }
  if (tab === 'checkout' && isSignedIn) {
    return (
      <Section title={t('store.check', 'Check your order')}>
        <CheckoutPage cart={cart} onBrowseStore={toShop} />
      </Section>
    )
  }
  return (
    <div className="store-page">
      <Shop
        cart={cart}
        isCartOpen={result === 'cancelled' || tab === 'checkout'}
        isUnpaid={result === 'cancelled'}
        onCheckout={() =>
          // Whoever signs in first comes back to the full cart.
          void navigate(isSignedIn ? checkoutAddress : signInFor(checkoutAddress))
        }
      />
    </div>
  )
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  const { t } = useTranslation()
  const shop = t('navigation.pages.accessories', 'Accessories')
  useTopLine({ title, parent: store })
  return (
    <div className="store-page">
      <PageHeader
        title={title}
        breadcrumbs={title === shop ? undefined : [{ label: shop, to: store }, { label: title }]}
      />
      {children}
    </div>
  )
}
