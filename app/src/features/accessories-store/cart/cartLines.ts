import { type LineOptions, mostOfOneLine } from '@common/accessories/cart'
import { type AccessoryProduct, findAccessory } from '@common/accessories/products'
import { dayMs } from '@common/wallTime'
import type { AccessoriesOrder } from '@/data/accessories/services/accessoriesOrders'
import type { CartLine, ShoppingCart } from '@/data/records/shoppingCart'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'

const idOf = ({ productId, colors, size, customization }: LineOptions & { productId: string }) =>
  stableId(JSON.stringify(['accessory', productId, colors ?? [], size ?? '', customization ?? '']))

/** The cart with some more of a product; the same options add up. */
export function putInCart(
  cart: ShoppingCart,
  { id: productId, name, priceCents }: AccessoryProduct,
  options: LineOptions,
  quantity: number,
): ShoppingCart {
  const id = idOf({ productId, ...options })
  const { items = [] } = cart
  const present = items.find((line) => line.id === id)
  if (present) return setQuantity(cart, id, Math.min(mostOfOneLine, present.quantity + quantity))
  const color = options.colors?.[0]
  const line: CartLine = {
    id,
    productId,
    name: name.en,
    priceCents,
    quantity,
    addedAt: nowIso(),
    ...options,
    ...(color && { color }),
  }
  return { ...cart, items: [...items, line] }
}

/** A quantity of 0 takes the line out of the cart. */
export function setQuantity(cart: ShoppingCart, id: string, quantity: number): ShoppingCart {
  const items = (cart.items ?? []).flatMap((line) => {
    if (line.id !== id) return [line]
    if (quantity > 0) return [{ ...line, quantity }]
    return []
  })
  return { ...cart, items }
}

/** In milliseconds. After a flight the clock of a device may be wrong by hours. */
const clockError = dayMs

/** A device may hear of an old order only now: what somebody wants once more is no part of it. */
const isLater = ({ addedAt = '' }: CartLine, { created_at }: AccessoriesOrder) =>
  Date.parse(addedAt) - Date.parse(created_at) > clockError

/**
 * Takes out what was ordered since the last time, on whatever device; what came in meanwhile stays. An order exists once the
 * payment provider has taken it: a bank may need days to pay, and nobody should order twice meanwhile.
 */
export function takeOutOrdered(cart: ShoppingCart, orders: readonly AccessoriesOrder[]): ShoppingCart {
  const { takenOrders = {} } = cart
  const fresh = orders.filter(({ number, status }) => status !== 'cancelled' && !takenOrders[number])
  if (!fresh.length) return cart
  const without = (rest: ShoppingCart, order: AccessoriesOrder) =>
    order.items.reduce((left, line) => {
      const id = idOf(line)
      const present = left.items?.find((candidate) => candidate.id === id)
      if (!present || isLater(present, order)) return left
      return setQuantity(left, id, present.quantity - line.quantity)
    }, rest)
  const taken = Object.fromEntries(fresh.map(({ number }) => [number, true as const]))
  return {
    ...fresh.reduce(without, cart),
    takenOrders: { ...takenOrders, ...taken },
  }
}

/** Whether an order was never paid after its goods had left the cart. */
export const canPutBack = ({ takenOrders = {} }: ShoppingCart, { number, status }: AccessoriesOrder) =>
  status === 'cancelled' && !!takenOrders[number]

/** Puts the goods of an order that came to nothing into the cart again, once. */
export function putBack(cart: ShoppingCart, order: AccessoriesOrder): ShoppingCart {
  if (!canPutBack(cart, order)) return cart
  const filled = order.items.reduce((rest, { productId, quantity, priceCents: _, ...options }) => {
    const product = findAccessory(productId)
    return product ? putInCart(rest, product, options, quantity) : rest
  }, cart)
  const { [order.number]: _, ...takenOrders } = filled.takenOrders ?? {}
  return { ...filled, takenOrders }
}
