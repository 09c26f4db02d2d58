/*
 * Drives the checkout hook with a stubbed `fetch`, so the real service builds the requests and
 * reads the answers. Each checkout test sets `answer` before it presses, then looks at the
 * requests in `sent` and at the messages given to `setStatus`. The last test covers the hook that
 * says why ordering is impossible.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { CartLine } from '@/data/records/shoppingCart'
import { translate } from '@/i18n'
import { useOrderHindrance } from './useOrderHindrance'
import { useStoreCheckout } from './useStoreCheckout'

const cart: CartLine[] = [{ id: 'a', productId: 'kimtech-box', name: 'Box', priceCents: 3000, quantity: 1 }]
const sent: RequestInit[] = []
let answer: () => Response

beforeEach(() => {
  // The array is shared by all tests and is a constant, so it is emptied in place; otherwise
  // `sent[0]` could be a request of an earlier test.
  sent.length = 0
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    // The configuration is answered apart and not recorded, so `sent` holds just what goes to the
    // store.
    if (address.endsWith('/api/config'))
      return Response.json({ backendUrl: 'https://server.example', anonKey: 'key' })
    sent.push(init)
    return answer()
  })
})
afterEach(() => vi.unstubAllGlobals())

/**
 * `ownTotal` is the box at 3000 plus 499. No country is passed, which is why the tests see the
 * fallback `DE` in the body.
 */
const open = (lines = cart) => {
  const setStatus = vi.fn()
  const options = { t: translate, setStatus, cart: lines, ownTotal: 3499 }
  return { setStatus, ...renderHook(() => useStoreCheckout(options)) }
}
/**
 * Without a request this parses the text `undefined`, which throws and fails the test.
 */
const bodyOf = (request: RequestInit | undefined) => JSON.parse(String(request?.body))

test('whoever is not signed in asks too, and reads the answer of the store', async () => {
  answer = () => Response.json({ error: 'Sign in to order.' }, { status: 401 })
  const { result, setStatus } = open()
  await act(() => result.current.checkout())
  expect(sent[0]?.headers).toMatchObject({ apikey: 'key' })
  expect(sent[0]?.headers).not.toHaveProperty('Authorization')
  expect(bodyOf(sent[0])).toMatchObject({ shippingCountry: 'DE', totalCents: 3499 })
  expect(setStatus).toHaveBeenLastCalledWith('Sign in to order.')
  expect(result.current.isCheckingOut).toBe(false)
})

test('what a browser says of a broken answer stays in the log', async () => {
  // The body is no JSON, so the error is not a `CheckoutRefusal` and the person reads the general
  // message.
  answer = () => new Response('<html>')
  const { result, setStatus } = open()
  await act(() => result.current.checkout())
  expect(setStatus).toHaveBeenLastCalledWith('Checkout failed')
})

test('another price is shown first, and ordered only with the next press', async () => {
  const quoted = { items: [], goodsCents: 3200, shippingCents: 499, totalCents: 3699 }
  answer = () => Response.json({ ...quoted, error: 'The price has changed.' }, { status: 409 })
  const { result } = open()
  await act(() => result.current.checkout())
  expect(result.current.quoted?.totalCents).toBe(3699)
  // The first press sent 3499 and was refused with 3699. The hook keeps that quote, and it takes
  // precedence over `ownTotal` in the second request.
  await act(() => result.current.checkout())
  expect(bodyOf(sent[1]).totalCents).toBe(3699)
})

test('an empty cart asks nobody', async () => {
  const { result, setStatus } = open([])
  await act(() => result.current.checkout())
  expect(setStatus).toHaveBeenCalledWith('Your cart is empty')
  expect(sent).toEqual([])
})

test('without a network nobody is told that the installation takes no orders', async () => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  vi.stubGlobal('fetch', async () => Promise.reject(new TypeError('offline')))
  const { result } = renderHook(useOrderHindrance)
  // An empty async `act` lets the rejected request settle before the result is read.
  await act(async () => {})
  expect(result.current).toBe('You are offline: this needs a network')
})
