import type { LineOptions } from '@common/accessories/cart'
import { singleRecord } from '../recordKind'

/** A product of the accessories store as somebody wants it. */
export interface CartLine extends LineOptions {
  /** Follows from product and options: equal ones add up, also those of two devices. */
  id: string
  productId: string
  /** As the store called it. */
  name: string
  /** What one cost when it came into the cart. */
  priceCents: number
  quantity: number
  /** When it came into the cart; older versions didn't say. */
  addedAt?: string
  /** The first of `colors`. */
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
