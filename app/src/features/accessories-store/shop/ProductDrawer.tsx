/*
 * Collects the choices for one product and hands them to `onAdd` when the form is submitted. Which
 * fields appear depends on the product: text, pieces, colors and sizes are each shown only where
 * it has them. All choices are local state that feeds the picture at once, and nothing reaches the
 * cart before `add`. The price on the button is that of one piece of goods times the quantity,
 * without shipping.
 */
import { type LineOptions, mostOfOneLine, printedText } from '@common/accessories/cart'
import { type AccessoryProduct, standardColors } from '@common/accessories/products'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, Drawer, Segmented, Stepper, TextField } from '@/shared/components'
import { Price } from '../Price'
import { ColorPicker } from './ColorPicker'
import { ProductPicture } from './ProductPicture'
import './ProductDrawer.css'

interface ProductDrawerProps {
  product: AccessoryProduct
  onAdd: (options: LineOptions, quantity: number) => void
  onClose: () => void
}

/** One product as somebody wants it: the picture follows each choice. */
export function ProductDrawer({ product, onAdd, onClose }: ProductDrawerProps) {
  const { t, locale } = useTranslation()
  const { pieces, sizes, longestText = 0 } = product
  // State takes its starting value from `product` on mount alone, so another product needs a fresh
  // mount, or the old choices stay.
  const [colors, setColors] = useState(standardColors(product))
  // Index of the piece whose color is being picked. Without pieces it stays 0, and the picker
  // changes the first color. The change goes through `with`, which copies the array, so React sees
  // a new value.
  const [piece, setPiece] = useState(0)
  const [size, setSize] = useState(sizes?.[0]?.id)
  const [text, setText] = useState('')
  const [quantity, setQuantity] = useState(1)
  const [isMissing, setIsMissing] = useState(false)
  // The field keeps what was typed, while the letter count, the check in `add` and the order use
  // this form of it.
  const printed = printedText(text)

  const add = () => {
    // A product that carries text cannot be added without it; the message stays until the next
    // change in the field.
    if (longestText && !printed) return setIsMissing(true)
    // Spreading 0, an empty string or `undefined` adds nothing, so an option that does not apply
    // is absent from the line instead of being there as an empty value.
    onAdd(
      {
        ...(colors.length && { colors }),
        ...(size && { size }),
        ...(printed && { customization: printed }),
      },
      quantity,
    )
  }
  return (
    <Drawer
      isOpen
      width={420}
      title={product.name[locale]}
      onClose={onClose}
      onSubmit={add}
      className="store-product"
      actions={
        <>
          <Stepper
            aria-label={t('store.quantity', 'Quantity')}
            value={quantity}
            onChange={setQuantity}
            max={mostOfOneLine}
          />
          <Button variant="primary" type="submit" className="grow">
            <span className="grow">{t('store.addToCart', 'Add to cart')}</span>
            <Price cents={product.priceCents * quantity} />
          </Button>
        </>
      }
    >
      <div className="view">
        <ProductPicture productId={product.id} colors={colors} text={text} size={size} />
      </div>
      {product.details && <p className="secondary">{product.details[locale]}</p>}
      {longestText > 0 && (
        <TextField
          label={t('store.text', 'Text')}
          labelEnd={t('store.letters', '{count} of {most}', {
            count: [...printed].length,
            most: longestText,
          })}
          value={text}
          onChange={(next) => {
            // Spreading cuts by code points, not by UTF-16 units, so a character made of a
            // surrogate pair is not split in half. The counter above counts in the same way.
            setText([...next].slice(0, longestText).join(''))
            setIsMissing(false)
          }}
          error={isMissing ? t('store.textMissing', 'Type what is to stand on it.') : undefined}
        />
      )}
      {pieces && (
        <Segmented
          label={t('store.tag', 'Tag')}
          value={String(piece)}
          onChange={(next) => setPiece(Number(next))}
          segments={pieces.map(({ label }, index) => ({ value: String(index), label }))}
        />
      )}
      {product.colors && (
        <ColorPicker
          label={t('store.color', 'Color')}
          colors={product.colors}
          value={colors[piece]}
          onChange={(color) => setColors(colors.with(piece, color))}
        />
      )}
      {sizes && (
        <div className="ui-label">
          <span className="cap">{t('store.sizeOption', 'Size')}</span>
          <Segmented
            label={t('store.sizeOption', 'Size')}
            value={size ?? ''}
            onChange={setSize}
            segments={sizes.map(({ id, name, millimetres }) => ({
              value: id,
              label: (
                <>
                  {name[locale]} <small>{millimetres} mm</small>
                </>
              ),
            }))}
          />
        </div>
      )}
    </Drawer>
  )
}
