import type { AccessoryProduct } from '@common/accessories/products'
import { ReceiptText, ShoppingBag } from 'lucide-react'
import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { Button, IconButton, PageHeader, SearchField, Segmented } from '@/shared/components'
import { MoreMenu } from '@/shared/components/MoreMenu'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { dismissToast, showToast } from '@/shared/services/showToast'
import { CartDrawer } from '../cart/CartDrawer'
import type { StoreCart } from '../cart/useShoppingCart'
import { ProductDrawer } from './ProductDrawer'
import { ProductGrid, type ProductGroup } from './ProductGrid'
import './Shop.css'

interface ShopProps {
  cart: StoreCart
  isCartOpen: boolean
  /** Somebody came back from the payment provider without having paid. */
  isUnpaid: boolean
  onCheckout: () => void
}

/** The goods, one of them, and the cart. */
export function Shop({ cart, isCartOpen, isUnpaid, onCheckout }: ShopProps) {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const [group, setGroup] = useState<ProductGroup>('all')
  const [query, setQuery] = useState('')
  const [product, setProduct] = useState<AccessoryProduct>()
  const [isOpen, setIsOpen] = useState(isCartOpen)
  const added = useRef('')

  const openCart = () => {
    dismissToast(added.current) // The message would cover the button that leads on from the cart.
    setIsOpen(true)
  }
  const openOrders = () => void navigate('/store?tab=orders')
  const orders = t('store.yourOrders', 'Your orders')
  const { count } = cart
  const label = count ? t('store.cartWithCount', 'Cart, {count}', { count }) : t('store.cart', 'Cart')
  return (
    <>
      <PageHeader
        tour="accessories-store"
        title={t('navigation.pages.accessories', 'Accessories')}
        actions={
          isWide && (
            <>
              <Button variant="quiet" onClick={openOrders}>
                {orders}
              </Button>
              <Button icon={ShoppingBag} aria-label={label} data-tour="cart" onClick={openCart}>
                {t('store.cart', 'Cart')}
                {count > 0 && <span className="store-count">{count}</span>}
              </Button>
            </>
          )
        }
      />
      <TopLineActions>
        <IconButton
          icon={ShoppingBag}
          label={label}
          data-tour="cart"
          badge={count > 0 && <span className="store-count on-icon">{count}</span>}
          onClick={openCart}
        />
        <MoreMenu items={[{ label: orders, icon: ReceiptText, onSelect: openOrders }]} />
      </TopLineActions>
      <SearchField
        className="store-search"
        label={t('store.search', 'Search products')}
        value={query}
        onChange={setQuery}
      />
      <Segmented<ProductGroup>
        pills
        label={t('store.groups', 'Kinds of goods')}
        value={group}
        onChange={setGroup}
        segments={[
          { value: 'all', label: t('store.all', 'All') },
          { value: 'tags', label: t('store.tags', 'Tags') },
          { value: 'cables', label: t('store.cables', 'Cables') },
          { value: 'cart', label: t('store.cartAndRods', 'Cart and rods') },
        ]}
      />
      <ProductGrid
        group={group}
        query={query}
        onShowAll={() => {
          setQuery('')
          setGroup('all')
        }}
        onOpen={setProduct}
      />
      {product && (
        <ProductDrawer
          key={product.id}
          product={product}
          onClose={() => setProduct(undefined)}
          onAdd={(options, quantity) => {
            cart.add(product, options, quantity)
            setProduct(undefined)
            added.current = showToast({
              topic: 'cart',
              type: 'success',
              message: t('store.added', '{name} is in the cart', { name: product.name[locale] }),
              action: { label: t('store.showCart', 'Show cart'), onClick: openCart },
            })
          }}
        />
      )}
      {isOpen && (
        <CartDrawer
          cart={cart}
          isUnpaid={isUnpaid}
          onCheckout={onCheckout}
          onClose={() => setIsOpen(false)}
        />
      )}
    </>
  )
}
