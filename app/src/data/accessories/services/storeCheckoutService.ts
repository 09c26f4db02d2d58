import type { OrderLine, OrderTotals } from '@common/accessories/cart'
import { getAuthHeaders } from '@/data/auth'
import { fetchAnswer, functionsAddress, loadBackendConfig } from '@/data/backendClient'
import type { CartLine } from '@/data/records/shoppingCart'
import { getLocale } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { isNativePlatform, loadPlugin } from '@/shared/services/native'

export interface CheckoutRequest {
  cart: readonly CartLine[]
  /** Two letters. */
  shippingCountry: string
  successUrl: string
  cancelUrl: string
  /** What the buyer saw. */
  totalCents?: number
}

/** What the store makes of a cart today, where the buyer has seen something else. */
export interface QuotedOrder extends OrderTotals {
  items: readonly OrderLine[]
}

/** The store's own answer, in the words that people read. */
export class CheckoutRefusal extends Error {
  readonly quoted?: QuotedOrder
  constructor(message: string, quoted?: QuotedOrder) {
    super(message)
    if (quoted) this.quoted = quoted
  }
}

interface CheckoutAnswer extends Partial<QuotedOrder> {
  /** Where the payment provider's page is. */
  url?: string
  error?: string
}

const isQuote = (answer: CheckoutAnswer): answer is QuotedOrder =>
  Array.isArray(answer.items) && typeof answer.totalCents === 'number'

async function createCheckoutSession(request: CheckoutRequest): Promise<CheckoutAnswer> {
  try {
    const [session, backend] = await Promise.all([getAuthHeaders().catch(() => null), loadBackendConfig()])
    if (!backend) throw new TypeError('Network error: the server cannot be reached')
    const answer = await fetchAnswer(`${functionsAddress(backend)}/store-create-checkout-session`, {
      method: 'POST',
      headers: {
        ...(session && { Authorization: session.Authorization }),
        apikey: backend.anonKey,
        'Content-Type': 'application/json',
        'Accept-Language': getLocale(),
      },
      body: JSON.stringify(request),
    })
    const body: CheckoutAnswer = await answer.json()
    if (!answer.ok && body.error) throw new CheckoutRefusal(body.error, isQuote(body) ? body : undefined)
    if (!answer.ok) throw new Error('Checkout failed')
    return body
  } catch (error) {
    reportError({
      message: 'Checkout error',
      error,
      source: 'storeCheckoutService.createCheckoutSession',
    })
    throw error
  }
}

interface BrowserPlugin {
  open: (options: { url: string }) => Promise<void>
}

/** A phone shell opens it beside the application, which goes on running. */
async function redirectToCheckout(url: string | undefined): Promise<void> {
  if (!url || !/^https?:\/\//.test(url)) throw new Error('The answer names no page to pay on')
  const browser = isNativePlatform() ? await loadPlugin<BrowserPlugin>('Browser') : null
  if (browser) await browser.open({ url })
  else window.location.assign(url)
}

export const storeCheckoutService = { createCheckoutSession, redirectToCheckout }
