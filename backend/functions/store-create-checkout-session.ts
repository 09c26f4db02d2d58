import { mostLines, type OrderLine, readLine, reckonOrder } from '../../common/accessories/cart'
import type { Language } from '../../common/accessories/orderWords'
import { findAccessory } from '../../common/accessories/products'
import { isShippedTo } from '../../common/accessories/shipping'
import { toHex } from '../../common/toHex'
import { type Admits, type EdgeFunction, readInput } from '../src/functions/edgeFunction'
import { openPaymentProvider, type PaymentProvider } from '../src/functions/paymentProvider'
import { describeLine, storeWords } from '../src/functions/storeWords'

/** People who are not signed in get an answer, too: they read why they can't order. */
export const admits: Admits = 'anybody'

const refuse = (status: number, language: Language, code: keyof typeof storeWords.en, more?: object) =>
  Response.json({ ...more, code, error: storeWords[language][code] }, { status })

/** A hash of the goods, the same in whatever order another device has them. */
async function hashOf(items: readonly OrderLine[], country: string): Promise<string> {
  const text = JSON.stringify([country, ...items.map((line) => JSON.stringify(line)).sort()])
  const bytes = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text))
  return toHex(new Uint8Array(bytes))
}

interface Checkout {
  id: string
  /** When the checkout ends, in seconds since 1970. */
  expires_at: number
  items: readonly OrderLine[]
  language: Language
  shipping_cents: number
  shipping_country: string
  origin: string
  email: string
}

/** The provider's page for a checkout: the same one, however often it is asked for. */
async function openPaymentPage({ provider }: PaymentProvider, checkout: Checkout): Promise<string> {
  const { id, items, language, origin } = checkout
  const currency = 'eur'
  const { url } = await provider.checkout.sessions.create(
    {
      mode: 'payment',
      locale: language,
      client_reference_id: id,
      customer_email: checkout.email,
      expires_at: checkout.expires_at,
      // The payment provider shows these lines to the operator, who has to know what to make.
      line_items: items.map((line) => {
        const description = describeLine(line, language)
        const name = findAccessory(line.productId)?.name[language] ?? line.productId
        const product_data = { name, ...(description && { description }) }
        return {
          quantity: line.quantity,
          price_data: { currency, unit_amount: line.priceCents, product_data },
        }
      }),
      shipping_address_collection: {
        allowed_countries: [checkout.shipping_country],
      },
      shipping_options: [
        {
          shipping_rate_data: {
            type: 'fixed_amount',
            fixed_amount: { amount: checkout.shipping_cents, currency },
            display_name: storeWords[language].shipping,
          },
        },
      ],
      success_url: `${origin}/store?checkout=success&order=${id}`,
      cancel_url: `${origin}/store?checkout=cancelled`,
    },
    { idempotencyKey: `checkout-${id}` },
  )
  if (!url || !/^https?:/.test(url) || !URL.canParse(url)) throw new Error('an answer without an address')
  return url
}

/** Prices, shipping and the way back are the server's own: of what the page sent only products and options count. */
const createCheckoutSession: EdgeFunction = async (request, { caller, asCaller, asService, setting }) => {
  const language = /^\s*de/i.test(request.headers.get('accept-language') ?? '') ? 'de' : 'en'
  const input = await readInput(request)
  const payment = openPaymentProvider(setting)
  const origin = setting('PUBLIC_ORIGIN')
  if (!payment || !origin) return refuse(501, language, 'notSetUp')
  // Only a session that still holds, with its second factor, sees its own profile.
  const { data: buyer } = caller
    ? await asCaller.from('profiles').select('id, email').eq('id', caller.uid).maybeSingle()
    : { data: null }
  if (!buyer) return refuse(401, language, 'signIn')

  const cart = Array.isArray(input.cart) ? input.cart : []
  if (!cart.length) return refuse(400, language, 'empty')
  if (cart.length > mostLines) return refuse(400, language, 'tooLong')
  const items = cart.map(readLine)
  if (!items.every((line) => line !== null)) return refuse(400, language, 'changed')
  const country = String(input.shippingCountry ?? 'DE')
  if (!isShippedTo(country)) return refuse(400, language, 'country')
  const totals = reckonOrder(items, country)
  // What somebody agreed to pay they have seen.
  if (typeof input.totalCents === 'number' && input.totalCents !== totals.totalCents)
    return refuse(409, language, 'price', { items, ...totals })

  const details = {
    items,
    language,
    goods_cents: totals.goodsCents,
    shipping_cents: totals.shippingCents,
    total_cents: totals.totalCents,
    shipping_country: country,
  }
  const { data: checkout, error } = await asService.rpc('begin_accessories_checkout', {
    person: buyer.id,
    cart_hash: await hashOf(items, country),
    details,
  })
  if (error?.code === 'too_many_checkouts') return refuse(429, language, 'tooMany')
  if (error) return refuse(500, language, 'failed')
  if (checkout.address) return Response.json({ url: checkout.address })
  try {
    const url = await openPaymentPage(payment, { ...checkout, ...details, origin, email: buyer.email })
    await asService.rpc('note_accessories_checkout', { checkout: checkout.id, address: url }).throwOnError()
    return Response.json({ url })
  } catch (failure) {
    console.error(`The payment provider gave no page: ${(failure as Error).message}`)
    // The provider would give the same answer to the same checkout for a day.
    await asService.rpc('end_accessories_checkout', { checkout: checkout.id })
    return refuse(502, language, 'failed')
  }
}
export default createCheckoutSession
