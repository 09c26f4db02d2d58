import { type AccessoryProduct, findAccessory } from './products'
import { shippingCents } from './shipping'

export interface LineOptions {
  /** Ids of the chosen colors: one, or one for each piece of a set. */
  colors?: readonly string[]
  size?: string
  /** The text that the buyer wants on it. */
  customization?: string
}

export interface OrderLine extends LineOptions {
  productId: string
  quantity: number
  /** The price of one piece. */
  priceCents: number
}

export const mostOfOneLine = 99
/** The payment provider takes no more lines than these in one order. */
export const mostLines = 100

/** A text as it is printed: one line, without signs that nobody sees. */
export const printedText = (text: string): string =>
  text
    .replace(/[\p{C}\s]+/gu, ' ')
    .normalize('NFC')
    .trim()

const isText = (value: unknown): value is string => typeof value === 'string'

function readColors(product: AccessoryProduct, colors: unknown): readonly string[] | null {
  const { colors: offered = [], pieces } = product
  const wanted = offered.length ? (pieces?.length ?? 1) : 0
  const given = Array.isArray(colors) ? colors : []
  const isOffered = (id: unknown) => isText(id) && offered.includes(id)
  return given.length === wanted && given.every(isOffered) ? given : null
}

/** A line of a cart as it can be made, with its price of today; null for what the store does not sell like that. */
export function readLine(line: unknown): OrderLine | null {
  const { productId, quantity, colors, size, customization } = (line ?? {}) as Record<string, unknown>
  const product = findAccessory(productId)
  if (!product || !Number.isInteger(quantity)) return null
  const count = Number(quantity)
  if (count < 1 || count > mostOfOneLine) return null
  const chosen = readColors(product, colors)
  if (!chosen) return null
  if (product.sizes ? !product.sizes.some(({ id }) => id === size) : size) return null
  const text = isText(customization) ? printedText(customization) : ''
  const { longestText = 0 } = product
  if (Boolean(text) !== longestText > 0 || [...text].length > longestText) return null
  return {
    productId: product.id,
    quantity: count,
    priceCents: product.priceCents,
    ...(chosen.length && { colors: chosen }),
    ...(isText(size) && size && { size }),
    ...(text && { customization: text }),
  }
}

export interface OrderTotals {
  goodsCents: number
  shippingCents: number
  totalCents: number
}

export function reckonOrder(
  lines: readonly Pick<OrderLine, 'quantity' | 'priceCents'>[],
  country: string,
): OrderTotals {
  const goodsCents = lines.reduce((sum, { quantity, priceCents }) => sum + quantity * priceCents, 0)
  const shipping = lines.length ? shippingCents(country, goodsCents) : 0
  return { goodsCents, shippingCents: shipping, totalCents: goodsCents + shipping }
}
