import { useState } from 'react'
import {
  CheckoutRefusal,
  type QuotedOrder,
  storeCheckoutService,
} from '@/data/accessories/services/storeCheckoutService'
import type { CartLine } from '@/data/records/shoppingCart'
import type { Translate } from '@/i18n'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'

interface StoreCheckoutOptions {
  t: Translate
  /** Shows a message to the person. */
  setStatus: (text: string) => void
  cart: readonly CartLine[] | null | undefined
  shippingCountry?: string
  /** What the page reckons; the store refuses another sum, and says its own. */
  ownTotal?: number
}

const returnAddress = (result: 'success' | 'cancelled') => {
  const base = import.meta.env.BASE_URL.replace(/\/$/, '')
  return `${getAppOrigin()}${base}/store?checkout=${result}`
}

/** Leads to the payment provider's page. */
export function useStoreCheckout({ t, setStatus, cart, shippingCountry, ownTotal }: StoreCheckoutOptions) {
  const [isCheckingOut, setIsCheckingOut] = useState(false)
  const [quoted, setQuoted] = useState<QuotedOrder>()

  const totalCents = quoted?.totalCents ?? ownTotal

  const checkout = async () => {
    if (!cart?.length) return setStatus(t('store.cartEmpty', 'Your cart is empty'))
    setIsCheckingOut(true)
    try {
      const { url } = await storeCheckoutService.createCheckoutSession({
        cart,
        shippingCountry: shippingCountry || 'DE',
        successUrl: returnAddress('success'),
        cancelUrl: returnAddress('cancelled'),
        ...(totalCents !== undefined && { totalCents }),
      })
      await storeCheckoutService.redirectToCheckout(url)
    } catch (error) {
      // What a browser says of a broken connection helps nobody; it stands in the log.
      const isForPeople = error instanceof CheckoutRefusal
      setStatus(isForPeople ? error.message : t('store.checkoutError', 'Checkout failed'))
      if (isForPeople && error.quoted) setQuoted(error.quoted)
    } finally {
      setIsCheckingOut(false)
    }
  }

  /** `quoted` is what the store makes of the cart, where that is not what stood on the page. */
  return { checkout, isCheckingOut, quoted, forgetQuote: () => setQuoted(undefined) }
}
