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
  const { name, address } = session.collected_information?.shipping_details ?? {}
  // An empty address is none: the one of the account counts then.
  const recipient = session.customer_details?.email || session.customer_email || null
  const isPaid = session.payment_status !== 'unpaid'
  // Slow payments may be reported when the checkout is long forgotten: then there is an order, and no mail to write.
  const mail = order && { recipient, ...writeOrderMail(order, { name, ...address }, isPaid) }
  const completed = await asService.rpc('complete_accessories_checkout', {
    checkout,
    is_paid: isPaid,
    address: { name, ...address },
    mail,
  })
  return completed.error ? refuseLike(completed.error) : received
}
export default storeWebhook
