import { type Admits, type EdgeFunction, refuse, refuseLike } from '../src/functions/edgeFunction'
import { openPaymentProvider, readPaymentEvent } from '../src/functions/paymentProvider'
import { writeOrderMail } from '../src/functions/storeWords'

export const admits: Admits = 'key'

/** The payment provider reports what became of a checkout. Its signature is the key. */
const storeWebhook: EdgeFunction = async (request, { asService, setting }) => {
  const payment = openPaymentProvider(setting)
  if (!payment) return refuse(501, 'not_set_up', 'This installation takes no orders.')
  const event = await readPaymentEvent(payment, request).catch(() => null)
  if (!event)
    return refuse(400, 'bad_signature', 'This message is not from the payment provider, or too old.')

  const received = Response.json({ received: true })
  if (
    event.type !== 'checkout.session.completed' &&
    event.type !== 'checkout.session.async_payment_succeeded' &&
    event.type !== 'checkout.session.expired' &&
    event.type !== 'checkout.session.async_payment_failed'
  )
    return received
  const session = event.data.object
  const checkout = session.client_reference_id ?? ''
  // The operator may sell elsewhere too.
  if (!/^[\da-f-]{36}$/.test(checkout)) return received
  if (event.type === 'checkout.session.expired' || event.type === 'checkout.session.async_payment_failed') {
    const { error } = await asService.rpc('end_accessories_checkout', { checkout })
    return error ? refuseLike(error) : received
  }

  const { data: order, error } = await asService.rpc('get_accessories_checkout', { checkout })
  if (error) return refuseLike(error)
  if (!order) return received
  const { name, address } = session.collected_information?.shipping_details ?? {}
  const { line1, line2, postal_code: code, city, state, country } = address ?? {}
  const { language, goods_cents, shipping_cents, total_cents, items } = order
  const land = country && new Intl.DisplayNames(language, { type: 'region' }).of(country)
  const place = [name, line1, line2, [code, city].filter(Boolean).join(' '), state, land]
  const totals = { goodsCents: goods_cents, shippingCents: shipping_cents, totalCents: total_cents }
  const completed = await asService.rpc('complete_accessories_checkout', {
    checkout,
    is_paid: session.payment_status !== 'unpaid',
    address: { name, ...address },
    mail: {
      recipient: session.customer_details?.email ?? session.customer_email,
      language,
      ...writeOrderMail({ items, ...totals }, place.filter((line) => !!line) as string[], language),
    },
  })
  return completed.error ? refuseLike(completed.error) : received
}
export default storeWebhook
