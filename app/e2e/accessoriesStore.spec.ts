import { reportPayment, signReport, startPaymentProvider } from '../../backend/test/startPaymentProvider'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { expect, test } from './support/test'

let provider: Awaited<ReturnType<typeof startPaymentProvider>>
test.beforeAll(async () => {
  provider = await startPaymentProvider(Number(process.env.TEST_PAYMENT_PORT))
})
test.afterAll(() => provider.stop())

test('somebody orders three things: the cart survives sign-in, and goes once they are paid', async ({
  page,
  context,
  baseURL,
}) => {
  const { origin } = new URL(baseURL ?? '')
  const addToCart = () => page.getByRole('button', { name: /^Add to cart/ }).click()
  await page.goto('/store')
  await page.getByRole('button', { name: /^Customizable Camera Tag/ }).click()
  await addToCart()
  await page.getByRole('textbox', { name: /Text/ }).fill('MIRA')
  await page.getByRole('radio', { name: 'Blue' }).click()
  await expectAccessible(page)
  await addToCart()
  for (const name of [/^Bongo Tie Nuts/, /^Kimtech Box/]) {
    await page.getByRole('button', { name }).click()
    await addToCart()
  }
  await page.getByRole('button', { name: 'Cart, 3' }).click()
  await expect(page.getByText('Colors: Blue • Size: Small • Text: "MIRA"')).toBeVisible()
  await expect(page.getByText('64.99')).toBeVisible()
  await page.getByRole('button', { name: 'Checkout' }).click()
  await expect(page).toHaveURL(/\/signin\?from=%2Fstore%3Ftab%3Dcheckout/)

  const buyer = await createAccount(origin)
  await buyer.signIn(context)
  await page.goto('/store?tab=checkout')
  await expect(page.getByRole('heading', { name: 'Check your order' })).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('button', { name: /^Order and pay 64.99/ }).click()
  await expect(page.getByRole('heading', { name: 'Pay here' })).toBeVisible()

  const checkout = provider.checkouts().at(-1)
  if (!checkout) throw new Error('Nobody asked the provider for a page')
  const back = new URL(checkout.params.get('success_url') ?? '')
  await page.goto(back.pathname + back.search)
  await expect(page.getByRole('heading', { name: 'Payment is being confirmed' })).toBeVisible()
  await expect(page.getByText('Kimtech Box')).toBeVisible()
  const body = reportPayment('checkout.session.completed', checkout)
  await fetch(`${origin}/functions/v1/store-webhook`, {
    method: 'POST',
    headers: { 'stripe-signature': signReport(body) },
    body,
  })
  await expect(page.getByRole('heading', { name: 'Thank you, it’s ordered' })).toBeVisible()
  await page.getByRole('button', { name: 'Back to the store' }).click()
  await page.getByRole('button', { name: 'Cart', exact: true }).click()
  await expect(page.getByText('Your cart is empty')).toBeVisible()
})
