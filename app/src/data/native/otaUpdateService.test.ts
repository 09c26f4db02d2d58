import { beforeEach, expect, test, vi } from 'vitest'
import { config } from '@/shared/services/config'
import { keyValueStore } from '@/shared/services/keyValueStore'
import * as ota from './otaUpdateService'

const offer = {
  latest: '2.0.0',
  url: 'https://kelvora.example/bundle.zip',
  minSupported: null as string | null,
}
let manifest: object = offer
const bundles = {
  download: vi.fn(async () => {}),
  activate: vi.fn(async () => {}),
  reset: vi.fn(async () => {}),
}
const stored = new Map<string, string>()

beforeEach(() => {
  stored.clear()
  Object.assign(config, { publicOrigin: 'https://kelvora.example' })
  manifest = offer
  vi.spyOn(keyValueStore, 'getItem').mockImplementation(async (key) => stored.get(key) ?? null)
  vi.spyOn(keyValueStore, 'setItem').mockImplementation(async (key, text) => void stored.set(key, text))
  vi.spyOn(keyValueStore, 'removeItem').mockImplementation(async (key) => void stored.delete(key))
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify(manifest)))
  vi.stubGlobal('kvrPhoneShell', {
    isNativePlatform: () => true,
    Plugins: { App: { getInfo: async () => ({ version: '1.2.0' }) }, WebBundles: bundles },
  })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'info').mockImplementation(() => {})
})

test('only newer bundles from the own server are offered', async () => {
  const isOffered = async (changes: object) => {
    manifest = { ...offer, ...changes }
    return (await ota.checkForOtaUpdate({ force: true })) !== null
  }
  expect(await isOffered({})).toBe(true)
  expect(await isOffered({ latest: '1.10.0' })).toBe(true)
  expect(await isOffered({ latest: '1.2.0' })).toBe(false) // what the store installed
  expect(await isOffered({ url: 'http://kelvora.example/bundle.zip' })).toBe(false)
  expect(await isOffered({ url: 'https://elsewhere.example/bundle.zip' })).toBe(false)
  expect(await isOffered({ url: null })).toBe(false)
  expect(await isOffered({ minSupported: '1.3.0' })).toBe(false)
  stored.set('ota-highest-version', '3.0.0')
  expect(await isOffered({})).toBe(false)
})

test('a bundle is staged, runs with the next launch, and is never taken again once it failed to start', async () => {
  expect(await ota.runOtaCycle()).toEqual({ staged: '2.0.0' })
  expect(await ota.applyStagedUpdate()).toBe(true)
  expect(bundles.activate).toHaveBeenCalledWith({ version: '2.0.0' })
  expect(await ota.applyStagedUpdate()).toBe(false)
  expect(await ota.rejectAppliedBundle()).toBe(true)
  expect(await ota.checkForOtaUpdate({ force: true })).toBeNull()
})
