import { beforeEach, expect, type MockInstance, test, vi } from 'vitest'

import { handlePreloadError, handleUnhandledRejection } from './globalHandlers'

let isOnline = true
let isServed = true
let reload: MockInstance
beforeEach(() => {
  reload = vi.spyOn(window.location, 'reload').mockImplementation(() => {})
  isOnline = true
  isServed = true
  vi.stubGlobal('fetch', async () => {
    if (!isServed) throw new TypeError('Failed to fetch')
    return new Response()
  })
  sessionStorage.clear()
  vi.spyOn(navigator, 'onLine', 'get').mockImplementation(() => isOnline)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

const isSuppressed = (reason: unknown) => {
  const event = Object.assign(new Event('unhandledrejection', { cancelable: true }), { reason })
  handleUnhandledRejection(event as unknown as PromiseRejectionEvent)
  return event.defaultPrevented
}

test('only failures of the network are kept out of the console', () => {
  expect(isSuppressed(new TypeError('Failed to fetch'))).toBe(true)
  expect(isSuppressed(new Error('net::ERR_CONNECTION_RESET'))).toBe(true)
  expect(isSuppressed('Failed to fetch')).toBe(false)
  expect(isSuppressed(null)).toBe(false)
  expect(isSuppressed(new TypeError('x is undefined'))).toBe(false)
  isOnline = false
  expect(isSuppressed('Failed to fetch')).toBe(true)
})

test('missing chunks reload the page once a minute, and never while it is left, in use or without a server', async () => {
  vi.useFakeTimers({ now: 1_000_000 })
  const reloadsAfter = async (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000)
    await handlePreloadError(new Event('vite:preloadError'))
    return reload.mock.calls.length
  }
  expect(await reloadsAfter(0)).toBe(1)
  expect(await reloadsAfter(30)).toBe(1)
  expect(await reloadsAfter(31)).toBe(2)
  window.dispatchEvent(new Event('beforeunload'))
  expect(await reloadsAfter(0)).toBe(2)
  expect(await reloadsAfter(120)).toBe(3)
  document.body.innerHTML = '<div role="dialog"></div>'
  expect(await reloadsAfter(120)).toBe(3)
  document.body.innerHTML = ''
  isServed = false
  expect(await reloadsAfter(120)).toBe(3)
  isServed = true
  isOnline = false
  expect(await reloadsAfter(120)).toBe(3)
})
