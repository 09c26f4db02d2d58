/*
 * Runs the sync and the catalogue service against an in-memory IndexedDB and a stubbed network.
 * One test drives single categories with a handmade remote; the other follows a first page load,
 * the background sync and a second page load. Storage is made anew for each test but not for each
 * page, so a second page finds what the first one stored.
 */
import { IDBFactory } from 'fake-indexeddb'
import { beforeEach, expect, it, vi } from 'vitest'
import type { CatalogDevice } from '@/types'
import { DEVICE_CATEGORIES } from './deviceCategories'

const backend = 'https://backend.test'
/**
 * The group `motors` matters only for grouped categories: the fiz row lands in fiz.motors, while
 * the cameras row stands directly in its table.
 */
const rowsOf = (category: string): CatalogDevice[] => [
  { id: `${category}-1`, name: `One of ${category}`, subcategory: 'motors', attributes: { weight_g: 10 } },
]

beforeEach(() => {
  globalThis.indexedDB = new IDBFactory()
  const stored = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, text: string) => stored.set(key, text),
  })
})

/** Fresh modules for a page that has a backend configured; `answer` stands for the network. */
async function openPage(answer: (address: string) => unknown) {
  // The reset has to come before the imports: catalogRemote is created while its module loads, so
  // modules loaded earlier would keep their old configuration and database connection.
  vi.resetModules()
  vi.stubEnv('VITE_BACKEND_URL', backend)
  vi.stubEnv('VITE_BACKEND_ANON_KEY', 'public')
  vi.spyOn(console, 'info').mockReturnValue()
  const request = vi.fn(async (address: string, _options?: RequestInit) => {
    const body = answer(address)
    // An undefined answer becomes a 503, which the remote turns into an error.
    return body === undefined ? new Response(null, { status: 503 }) : Response.json(body)
  })
  vi.stubGlobal('fetch', request)
  const [{ createCatalogSync }, db, service] = await Promise.all([
    import('./catalogSyncService'),
    import('./catalogDb'),
    import('./deviceCatalogService'),
  ])
  return { createCatalogSync, db, service, request }
}

it('replaces a category as a whole or not at all', async () => {
  // This sync gets its own remote below, so the failing network plays no part in it.
  const { createCatalogSync, db } = await openPage(() => undefined)
  const errors = vi.spyOn(console, 'error').mockReturnValue()
  // readDevices returns whatever this variable holds at the time of the call, so each assignment
  // below is the backend's next answer.
  let rows: CatalogDevice[] = [{ id: 'a' }, { id: 'b' }]
  const sync = createCatalogSync({ readVersions: async () => ({}), readDevices: async () => rows })
  const stored = async () => Object.keys((await db.loadFromCatalogDb()).catalog.cameras ?? {})

  expect(await sync.syncCategory('cameras', 1)).toBe(true)
  rows = [{ id: 'c' }, { name: 'No id' }]
  // Ids are checked before the transaction opens, so one row without an id leaves the rows and the
  // version as they were.
  expect(await sync.syncCategory('cameras', 2)).toBe(false)
  expect(errors.mock.calls.flat().join(' ')).toContain(
    `[catalogDb] 1 device(s) missing required 'id' field in category "cameras"`,
  )
  expect([await stored(), sync.status.get('cameras')]).toEqual([['a', 'b'], 'error'])
  rows = []
  // An empty answer counts as handled but writes nothing. The stored version stays 1, and
  // therefore version 2 can be fetched again below.
  expect(await sync.syncCategory('cameras', 2)).toBe(true)
  expect([await stored(), await db.readCategoryVersion('cameras')]).toEqual([['a', 'b'], 1])
  rows = [{ id: 'c' }]
  expect(await sync.syncCategory('cameras', 2)).toBe(true)
  // Rows without a name are listed under their id. The last call returns false because the stored
  // version is now 2 as well.
  expect([await stored(), await sync.syncCategory('cameras', 2)]).toEqual([['c'], false])
})

it('shows the static catalogue at once, fetches the backend’s, and fills what that lacks', async () => {
  const isLens = (address: string) => /stock_lenses/.test(address)
  const answer = (address: string) => {
    if (address.includes('device-catalog')) return { lenses: { Static: { id: 's', name: 'Static' } } }
    if (address.includes('stock_versions'))
      return DEVICE_CATEGORIES.map((category) => ({ category, version: 1 }))
    // The lenses have a version but no rows, so only the static file can supply them.
    return isLens(address) ? [] : rowsOf(/stock_(\w+)/.exec(address)?.[1] ?? '').map((device) => ({ device }))
  }
  const { service, request } = await openPage(answer)
  const warnings = vi.spyOn(console, 'warn').mockReturnValue()
  // Subscribed before the first load, so that the update cannot pass unheard.
  const updated = new Promise<void>((resolve) => service.onCatalogUpdated(resolve))
  expect(await service.loadDeviceCatalog()).toEqual({ lenses: { Static: { id: 's', name: 'Static' } } })
  await updated
  const catalog = await service.loadDeviceCatalog()
  expect(catalog).toMatchObject({
    cameras: { 'One of cameras': { id: 'cameras-1' } },
    fiz: { motors: { 'One of fiz': { id: 'fiz-1' } } },
    lenses: { Static: { id: 's' } },
  })
  expect(warnings.mock.calls.map(([line]) => line)).toEqual([
    expect.stringContaining("Filled 'lenses' from JSON fallback"),
  ])
  const headers = request.mock.calls.find(([address]) => isLens(address))?.[1]?.headers
  expect(headers).toMatchObject({
    authorization: 'Bearer public',
    'x-client-info': 'rigsheet-editor-catalog',
  })

  // The next page has it all on the device, and asks for nothing within the hour.
  const next = await openPage(answer)
  expect(await next.service.loadDeviceCatalog()).toEqual(catalog)
  // The static file is still requested, but neither versions nor devices are: the first page's
  // sync was less than an hour ago.
  expect(next.request.mock.calls.map(([address]) => address)).toEqual(['/data/device-catalog.json'])
})
