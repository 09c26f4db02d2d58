import { reportError, reportInfo, reportWarn } from '@/shared/services/logger'
import { isRecord, ownValue } from '@/shared/utils/plain'
import type { DeviceCatalog } from '@/types'
import { loadFromCatalogDb } from './catalogDb'
import { catalogRemote } from './catalogRemote'
import { catalogSyncService } from './catalogSyncService'

const source = 'deviceCatalogService.loadDeviceCatalog'

let loaded: DeviceCatalog | undefined
let pending: Promise<DeviceCatalog> | undefined
let hasAskedForNews = false

/** The catalogue that is served, and kept offline, with the pages. */
async function loadFromStaticFiles(): Promise<DeviceCatalog> {
  reportInfo({ message: '[DeviceCatalog] Loading static JSON fallback...' })
  const response = await fetch('/data/device-catalog.json')
  if (!response.ok) throw new Error(`Failed to fetch device catalog fallback: ${response.status}`)
  const catalog: unknown = await response.json()
  if (!isRecord(catalog)) throw new Error('Device catalog fallback returned malformed data')
  reportInfo({ message: '[DeviceCatalog] Loaded device catalog from JSON fallback' })
  return catalog
}

/** Asks once per page, and is never awaited: what is here already is shown at once. */
function askForNews(force: boolean) {
  if (hasAskedForNews || globalThis.navigator?.onLine === false) return
  hasAskedForNews = true
  void catalogSyncService.syncAll({ force })
}

async function readCatalog(): Promise<DeviceCatalog> {
  // The database stays empty without a server, which alone sends devices into it.
  if (!catalogRemote) return loadFromStaticFiles()
  const { catalog, missing, total } = await loadFromCatalogDb()
  askForNews(total === 0)
  if (total === 0) return loadFromStaticFiles()
  if (missing.length === 0) return catalog
  try {
    const fallback = await loadFromStaticFiles()
    for (const category of missing) {
      const table = ownValue(fallback, category)
      if (!isRecord(table) || Object.keys(table).length === 0) continue
      catalog[category] = table
      reportWarn({
        message: `[DeviceCatalog] Filled '${category}' from JSON fallback (IDB store empty)`,
        source,
      })
    }
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error)
    reportWarn({
      message: `[DeviceCatalog] JSON fallback fetch failed; serving IDB-only partial result: ${reason}`,
      error,
      source,
    })
  }
  return catalog
}

/** The whole catalogue, read once per page. Never rejects: an empty object means that none could be read. */
export function loadDeviceCatalog(): Promise<DeviceCatalog> {
  if (loaded) return Promise.resolve(loaded)
  if (pending) return pending
  const reading = readCatalog()
    .then((catalog) => {
      if (pending === reading) loaded = catalog
      return catalog
    })
    .catch((error: unknown) => {
      reportError({ message: 'Failed to load device catalog', error, source })
      return {}
    })
    .finally(() => {
      if (pending === reading) pending = undefined
    })
  pending = reading
  return reading
}

/** Takes the catalogue from whoever has it at hand, in place of asking for it. */
export const installDeviceCatalog = (catalog: DeviceCatalog): void => {
  loaded = catalog
}

export const getLoadedDeviceCatalog = (): DeviceCatalog | undefined => loaded

/** Calls back after a sync has brought newer devices; the next load reads them. */
export const onCatalogUpdated = (listener: () => void): (() => void) =>
  catalogSyncService.subscribe(() => listener())

// The first subscriber, so that every later one loads the new catalogue.
catalogSyncService.subscribe(() => {
  loaded = undefined
  pending = undefined
})
