import type { LineOptions } from '@common/accessories/cart'
import { type AccessoryProduct, findAccessory } from '@common/accessories/products'
import { useMemo } from 'react'
import { getSingle, inOneStep, takeBack, updateSingle, useSingle } from '@/core/records'
import type { AccessoriesOrder } from '@/data/accessories/services/accessoriesOrders'
import { type CartLine, type ShoppingCart, shoppingCart } from '@/data/records/shoppingCart'
import { canPutBack, putBack, putInCart, setQuantity, takeOutOrdered } from './cartLines'

const emptyCart: ShoppingCart = {}

const edit = (change: (cart: ShoppingCart) => ShoppingCart, isAutomatic = false) => {
  const before = getSingle(shoppingCart) ?? emptyCart
  const after = change(before)
  // Other devices take a cart without a list for damaged.
  if (after !== before) updateSingle(shoppingCart, () => ({ items: [], ...after }), { isAutomatic })
}

const actions = {
  add: (product: AccessoryProduct, options: LineOptions, quantity: number) =>
    edit((cart) => putInCart(cart, product, options, quantity)),
  setQuantity: (id: string, quantity: number) => edit((cart) => setQuantity(cart, id, quantity)),
  /** Takes a line out of the cart, and answers how to bring it back. */
  remove(id: string): () => void {
    const changes = inOneStep(() => edit((cart) => setQuantity(cart, id, 0)))
    return () => void takeBack(changes)
  },
  setCountry: (shippingCountry: string) => edit((cart) => ({ ...cart, shippingCountry })),
  putBack: (order: AccessoriesOrder) => edit((cart) => putBack(cart, order)),
  takeOutOrdered: (orders: readonly AccessoriesOrder[]) => edit((cart) => takeOutOrdered(cart, orders), true),
}

const noLines: readonly CartLine[] = []

/** Prices are those of today, whenever a line came in. */
const withTodaysPrice = (line: CartLine): CartLine => {
  const priceCents = findAccessory(line.productId)?.priceCents ?? line.priceCents
  return priceCents === line.priceCents ? line : { ...line, priceCents }
}

/** The cart of the accessories store: it is there without an account, and on all devices with one. */
export function useShoppingCart() {
  const cart = useSingle(shoppingCart) ?? emptyCart
  const { items = noLines, shippingCountry = 'DE' } = cart
  return useMemo(
    () => ({
      items: items.map(withTodaysPrice),
      shippingCountry,
      canPutBack: (order: AccessoriesOrder) => canPutBack(cart, order),
      count: items.reduce((sum, { quantity }) => sum + quantity, 0),
      ...actions,
    }),
    [cart, items, shippingCountry],
  )
}

export type StoreCart = ReturnType<typeof useShoppingCart>
