import type { LineOptions } from '@common/accessories/cart'
import { singleRecord } from '../recordKind'

/** A product of the accessories store as somebody wants it. */
export interface CartLine extends LineOptions {
  /** Made from product and options: equal lines add up, also those of two devices. */
  id: string
  productId: string
  /** Name of the product as the store gave it. */
  name: string
  /** Price of one when it came into the cart. */
  priceCents: number
  quantity: number
  /** When the line came into the cart, which older versions didn't note. */
  addedAt?: string
  /** The first one of `colors`. */
  color?: string
}

/** What somebody wants to order from the accessories store. */
export interface ShoppingCart {
  items?: readonly CartLine[]
  /** Two letters. */
  shippingCountry?: string
  /** Orders whose goods were taken out, by their numbers. */
  takenOrders?: Readonly<Record<string, true>>
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    shoppingCart?: ShoppingCart
  }
}

export const shoppingCart = singleRecord<ShoppingCart>('shoppingCart', {
  refersTo: { productId: null },
  bookkeeping: ['quantity', 'priceCents', 'addedAt', 'shippingCountry'],
})
