/*
 * Lists the products of one group that match the search, or offers a way back when none does. It
 * holds no state: group and query come from the parent, and `onShowAll` asks the parent to change
 * them. The group is applied before the search, so a product of another group is not found even by
 * its exact name.
 */
import { type AccessoryProduct, accessoryProducts } from '@common/accessories/products'
import { freeShippingFrom } from '@common/accessories/shipping'
import { SearchX } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { rankMatches } from '@/shared/utils/searchUtils'
import { Price, priceText } from '../Price'
import { ProductPicture } from './ProductPicture'
import './ProductGrid.css'

export type ProductGroup = AccessoryProduct['group'] | 'all'

interface ProductGridProps {
  group: ProductGroup
  /** What somebody looks for, by name and description. */
  query: string
  onShowAll: () => void
  onOpen: (product: AccessoryProduct) => void
}

export function ProductGrid({ group, query, onShowAll, onOpen }: ProductGridProps) {
  const { t, locale } = useTranslation()
  const ofGroup = accessoryProducts.filter((product) => group === 'all' || product.group === group)
  // Compares with name and description in the current language alone; a name in another language
  // finds nothing. The list is shown in the order that `rankMatches` returns.
  const products = rankMatches(ofGroup, query, ({ name, details }) => [name[locale], details?.[locale]])
  if (!products.length) {
    return (
      <EmptyState
        icon={SearchX}
        title={t('store.notFound', 'Nothing found for “{query}”', { query: query.trim() })}
        action={{ label: t('store.showAll', 'Show all products'), onClick: onShowAll }}
      />
    )
  }
  // In the note below the list, `freeShippingFrom` is multiplied by 100 because `priceText` takes
  // cents.
  return (
    <>
      <ul className="store-goods">
        {products.map((product) => (
          <li key={product.id}>
            <button type="button" onClick={() => onOpen(product)}>
              <ProductPicture productId={product.id} />
              <span className="name">
                <b>{product.name[locale]}</b>
                <span className="muted">{product.details?.[locale]}</span>
              </span>
              <Price cents={product.priceCents} />
            </button>
          </li>
        ))}
      </ul>
      <p className="store-vat muted">
        {t('store.vat', 'Printed for your order. Prices include VAT, plus shipping; free from {sum}.', {
          sum: priceText(freeShippingFrom * 100, 0),
        })}
      </p>
    </>
  )
}
