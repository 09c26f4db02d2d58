import { type AccessoryProduct, accessoryProducts } from '@common/accessories/products'
import { freeShippingFrom } from '@common/accessories/shipping'
import { useTranslation } from '@/i18n'
import { Price, priceText } from '../Price'
import { ProductPicture } from './ProductPicture'
import './ProductGrid.css'

export type ProductGroup = AccessoryProduct['group'] | 'all'

interface ProductGridProps {
  group: ProductGroup
  onOpen: (product: AccessoryProduct) => void
}

export function ProductGrid({ group, onOpen }: ProductGridProps) {
  const { t, locale } = useTranslation()
  const products = accessoryProducts.filter((product) => group === 'all' || product.group === group)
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
