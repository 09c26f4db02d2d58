import { afterAll, beforeAll, expect, test } from 'vitest'
import { reportPayment, signReport, startPaymentProvider } from './startPaymentProvider'
import { startTestServer } from './startTestServer'

let provider: Awaited<ReturnType<typeof startPaymentProvider>>
let server: Awaited<ReturnType<typeof startTestServer>>
let buyer: Awaited<ReturnType<typeof server.signUp>>
beforeAll(async () => {
  provider = await startPaymentProvider()
  server = await startTestServer(provider.settings)
  buyer = await server.signUp('mira@example.org')
})
afterAll(async () => {
  await server.stop()
  provider.stop()
})

const tag = {
  productId: 'custom-camera-tag',
  colors: ['blue'],
  size: 'small',
  customization: 'MIRA',
  quantity: 2,
}
const nuts = { productId: 'bongo-tie-nuts', colors: ['violet'], quantity: 1 }

async function checkOut(cart: unknown, more: object = {}, device = buyer.device, language = 'en') {
  const { data, error } = await device.functions.invoke('store-create-checkout-session', {
    body: { cart, shippingCountry: 'DE', ...more },
    headers: { 'accept-language': language },
  })
  return { status: error?.context.status ?? 200, ...(data ?? (await error?.context.json())) }
}
const report = (body: string, signature = signReport(body)) =>
  fetch(`${server.address}/functions/v1/store-webhook`, {
    method: 'POST',
    headers: { 'stripe-signature': signature },
    body,
  }).then(({ status }) => status)
const readOrders = async (device = buyer.device) =>
  (await device.from('accessories_orders').select().order('number')).data ?? []

test('the server reckons what it costs, and where the buyer comes back to', async () => {
  const foreign = { successUrl: 'https://evil.example/', cancelUrl: 'https://evil.example/' }
  const cheap = [{ ...tag, priceCents: 1, name: 'Free' }, nuts]
  const { url } = await checkOut(cheap, { ...foreign, totalCents: 5499 })
  const checkout = provider.checkouts().at(-1)
  expect(url).toBe(checkout?.url)
  const sent = Object.fromEntries(checkout?.params ?? [])
  expect(sent).toMatchObject({
    'line_items[0][price_data][unit_amount]': '2000',
    'line_items[0][price_data][product_data][description]': expect.stringMatching(
      /^Colors: Blue • Size: Small • Text: "MIRA"/,
    ),
    'line_items[0][quantity]': '2',
    'shipping_options[0][shipping_rate_data][fixed_amount][amount]': '499',
    'shipping_address_collection[allowed_countries][0]': 'DE',
  })
  expect(JSON.stringify(sent)).not.toContain('evil')
  expect(sent.success_url).toMatch(/^http:\/\/localhost:4173\/store\?checkout=success&order=/)
})

test('one state of a cart has one checkout, however often it is asked for', async () => {
  const answers = await Promise.all([checkOut([nuts]), checkOut([nuts]), checkOut([nuts])])
  expect(new Set(answers.map(({ url }) => url)).size).toBe(1)
  expect((await checkOut([{ ...nuts, quantity: 2 }])).url).not.toBe(answers[0]?.url)
})

test.each([
  ['nothing', [], 400],
  ['no list', 'cart', 400],
  ['an unknown product', [{ ...nuts, productId: 'constructor' }], 400],
  ['a color that it lacks', [{ ...nuts, colors: ['gold'] }], 400],
  ['none of it', [{ ...nuts, quantity: 0 }], 400],
  ['too much', [{ ...nuts, quantity: 10_000 }], 400],
  ['a long text', [{ ...tag, customization: 'x'.repeat(500) }], 400],
])('refuses %s', async (_, cart, status) => expect((await checkOut(cart)).status).toBe(status))

test('says in words why it refuses', async () => {
  const stranger = server.createDevice()
  expect(await checkOut([nuts], {}, stranger, 'de')).toMatchObject({
    status: 401,
    error: 'Melde dich an, um zu bestellen.',
  })
  expect(await checkOut([nuts], { totalCents: 1 })).toMatchObject({ status: 409, totalCents: 1499 })
  provider.answerWith('<html>')
  expect(await checkOut([{ ...nuts, quantity: 7 }])).toMatchObject({ status: 502, code: 'failed' })
  provider.answerWith(undefined)
  expect((await checkOut([{ ...nuts, quantity: 7 }])).status).toBe(200)
})

test('only what the provider signed makes an order, and only one', async () => {
  await checkOut([tag, nuts])
  const checkout = provider.checkouts().at(0)
  if (!checkout) throw new Error('no checkout')
  const paid = reportPayment('checkout.session.completed', checkout)
  expect(await report(paid, signReport(paid, { secret: 'another' }))).toBe(400)
  expect(await report(paid, signReport(paid, { at: Date.now() - 3_600_000 }))).toBe(400)
  expect(await report(paid.replace('Mira', 'Eve'), signReport(paid))).toBe(400)
  expect(await readOrders()).toEqual([])

  const expired = reportPayment('checkout.session.expired', checkout)
  expect(await Promise.all([report(paid), report(paid)])).toEqual([200, 200])
  await report(expired)
  const orders = await readOrders()
  expect(orders).toEqual([
    expect.objectContaining({ status: 'paid', total_cents: 5499, shipping_cents: 499 }),
  ])
  const { subject } = await server.readMail('mira@example.org')
  // The report that lost the race may have used up the first number.
  expect(subject).toBe(`Your order ${orders?.[0].number}`)
  // The same things may be ordered again.
  expect((await checkOut([tag, nuts])).url).not.toBe(checkout.url)
})

test('a payment that takes days becomes an order that waits', async () => {
  const { url } = await checkOut([{ ...nuts, quantity: 3 }])
  const checkout = provider.checkouts().find((one) => one.url === url)
  if (!checkout) throw new Error('no checkout')
  const statusAfter = async (type: string, changes = {}) => {
    await report(reportPayment(`checkout.session.${type}`, checkout, changes))
    return (await readOrders()).at(-1)?.status
  }
  expect(await statusAfter('completed', { payment_status: 'unpaid' })).toBe('pending')
  expect((await server.readMail('mira@example.org')).text).toContain('Your bank hasn’t paid yet.')
  expect(await statusAfter('async_payment_failed')).toBe('cancelled')
  await server.sql('delete from private.accessories_checkouts') // as it happens after some weeks
  expect(await statusAfter('async_payment_succeeded')).toBe('paid')
})

test.each([
  ['no', 'late', null],
  ['an empty', 'later', { email: '' }],
])('a payment with %s address is confirmed to that of the account', async (_, name, customer_details) => {
  const email = `${name}@example.org`
  const late = await server.signUp(email)
  const { url } = await checkOut([nuts], {}, late.device)
  const checkout = provider.checkouts().find((one) => one.url === url)
  if (!checkout) throw new Error('no checkout')
  expect(await report(reportPayment('checkout.session.completed', checkout, { customer_details }))).toBe(200)
  const [order] = await readOrders(late.device)
  expect((await server.readMail(email)).subject).toBe(`Your order ${order?.number}`)
})
