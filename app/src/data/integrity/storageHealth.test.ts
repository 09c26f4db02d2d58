import { afterEach, beforeEach, expect, test, vi } from 'vitest'

/** Each test is a page of its own: what these services remember lives as long as the page. */
const openPage = async () => {
  vi.resetModules()
  return import('.')
}

function offerStorage(storage: Partial<StorageManager>) {
  vi.stubGlobal('navigator', { onLine: true, userAgent: 'Chrome', storage })
}

const memory = () => {
  const entries = new Map<string, string>()
  return {
    getItem: (key: string) => entries.get(key) ?? null,
    setItem: (key: string, text: string) => void entries.set(key, text),
    removeItem: (key: string) => void entries.delete(key),
    clear: () => entries.clear(),
  }
}

beforeEach(() => {
  vi.spyOn(console, 'info').mockImplementation(() => {})
  vi.stubGlobal('localStorage', memory())
  vi.stubGlobal('sessionStorage', memory())
})
afterEach(() => vi.unstubAllGlobals())

test('the browser is asked once for lasting storage, again per trigger, and not soon after a real request', async () => {
  const persist = vi.fn(async () => false)
  offerStorage({ persist, persisted: async () => false })
  const page = await openPage()
  expect(await page.lookForPersistentStorage()).toMatchObject({ granted: false, reason: 'not-asked' })
  expect(persist).not.toHaveBeenCalled()
  const denied = { attempted: true, granted: false, reason: 'denied' }
  expect(await page.requestPersistentStorage()).toEqual(denied)
  expect(await page.requestPersistentStorage()).toEqual(denied)
  expect(await page.retryPersistentStorage('install')).toMatchObject({ reason: 'cooldown' })
  expect(await page.retryPersistentStorage('install')).toMatchObject({ reason: 'already-retried' })
  expect(persist).toHaveBeenCalledOnce()

  localStorage.clear()
  persist.mockResolvedValue(true)
  expect(await page.retryPersistentStorage('backup')).toMatchObject({ attempted: true, granted: true })
  expect(await page.retryPersistentStorage('install')).toMatchObject({ reason: 'granted' })
})

test('Firefox, which asks the user, does so at the first start and not at the next', async () => {
  const persist = vi.fn(async () => false)
  vi.stubGlobal('navigator', { userAgent: 'Firefox/153.0', storage: { persist } })
  expect(await (await openPage()).requestPersistentStorage()).toMatchObject({ reason: 'denied' })
  expect(await (await openPage()).requestPersistentStorage()).toMatchObject({ reason: 'cooldown' })
  expect(persist).toHaveBeenCalledOnce()
})

test.each([
  [119_999_999, { isPrivate: true, reason: 'quota' }],
  [120_000_000, { isPrivate: false, reason: null }],
])('a quota of %i bytes answers %o', async (quota, expected) => {
  offerStorage({ estimate: async () => ({ quota, usage: 0 }) })
  expect(await (await openPage()).detectPrivateMode()).toEqual(expected)
})

test('a tab whose local storage was emptied meanwhile says so', async () => {
  offerStorage({})
  expect((await (await openPage()).assessStoragePersistence()).warnings).toEqual([])
  localStorage.clear()
  const { warnings, sessionInfo } = await (await openPage()).assessStoragePersistence()
  expect(warnings).toEqual(['Storage was cleared between sessions'])
  expect(sessionInfo).toMatchObject({ isNewSession: false, wasCleared: true })
})
