import type { LineOptions } from '@common/accessories/cart'
import { findAccessory } from '@common/accessories/products'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { Price } from '../Price'
import { ProductPicture } from '../shop/ProductPicture'
import { describeLine } from './formatCartLineOptions'
import './OrderLines.css'

export interface ShownLine extends LineOptions {
  id?: string
  productId: string
  /** The product's name when it came into the cart. */
  name?: string
  quantity: number
  priceCents: number
}

interface OrderLinesProps {
  lines: readonly ShownLine[]
  /** Replaces the plain quantity, such as with buttons that change it. */
  renderQuantity?: (line: ShownLine) => ReactNode
}

/** What somebody buys, with everything that they chose. */
export function OrderLines({ lines, renderQuantity }: OrderLinesProps) {
  const { locale } = useTranslation()
  return (
    <ul className="store-lines">
      {lines.map((line) => {
        const { productId, colors, size, customization, quantity, priceCents } = line
        return (
          <li key={line.id ?? JSON.stringify([productId, colors, size, customization])}>
            <span className="thumb">
              <ProductPicture productId={productId} colors={colors} text={customization} size={size} />
            </span>
            <div className="grow">
              <b>{findAccessory(productId)?.name[locale] ?? line.name}</b>
              <small className="muted">{describeLine(line)}</small>
              {renderQuantity?.(line)}
            </div>
            {!renderQuantity && (
              <span className="quantity">
                {quantity}
                <span className="muted">×</span>
              </span>
            )}
            <Price cents={quantity * priceCents} />
          </li>
        )
      })}
    </ul>
  )
}
