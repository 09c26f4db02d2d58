import { accessoryProducts } from '@common/accessories/products'
import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import type { SeoHeadProps } from '@/shared/components/SeoHead'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { AccessoriesStorePage } from './AccessoriesStorePage'
import { buildShippingDetails } from './buildShippingDetails'
import { useShoppingCart } from './cart/useShoppingCart'

const jsonLd = {
  '@context': 'https://schema.org',
  '@type': 'ItemList',
  itemListElement: accessoryProducts.map(({ id, name, priceCents }, index) => ({
    '@type': 'ListItem',
    position: index + 1,
    item: {
      '@type': 'Product',
      productID: id,
      name: name.en,
      offers: {
        '@type': 'Offer',
        price: (priceCents / 100).toFixed(2),
        priceCurrency: 'EUR',
        shippingDetails: buildShippingDetails(),
      },
    },
  })),
}

/** Search engines get it before any script has run. */
export const head: SeoHeadProps = {
  title: 'Accessories Store — 3D Printed Cinema Accessories',
  description:
    'Shop 3D printed film production accessories. Camera tags, filter tags, cable management, lanyards, and rod end screws. Available in 10 colors. Free shipping over €100.',
  keywords:
    'cinema accessories, 3D printed camera tags, filter tags, cable management, film production accessories, camera lanyard, magliner accessories',
  jsonLd,
  allowAi: true,
}

/** A small shop for what crews print themselves otherwise. */
export default function AccessoriesStoreRoute() {
  const { t } = useTranslation()
  const { auth } = useAuthContext()
  return (
    <>
      <SeoHead {...head} />
      <AccessoriesStorePage t={t} cart={useShoppingCart()} auth={auth} />
    </>
  )
}
