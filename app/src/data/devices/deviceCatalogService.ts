import { reportError, reportInfo } from '@/shared/services/logger'
import { isRecord } from '@/shared/utils/plain'
import type { DeviceCatalog } from '@/types'

const staticAddress = '/data/device-catalog.json'

let loaded: DeviceCatalog | undefined
let pending: Promise<DeviceCatalog> | undefined

async function fetchStaticCatalog(): Promise<DeviceCatalog> {
  reportInfo({ message: '[DeviceCatalog] Loading static JSON fallback...' })
  const response = await fetch(staticAddress)
  if (!response.ok) throw new Error(`Failed to fetch device catalog fallback: ${response.status}`)
  const catalog: unknown = await response.json()
  if (!isRecord(catalog)) throw new Error('Device catalog fallback returned malformed data')
  reportInfo({ message: '[DeviceCatalog] Loaded device catalog from JSON fallback' })
  return catalog
}

/** The whole catalogue, fetched once per page. Never rejects: an empty object means that none could be read. */
export function loadDeviceCatalog(): Promise<DeviceCatalog> {
  if (loaded) return Promise.resolve(loaded)
  pending ??= fetchStaticCatalog()
    .then((catalog) => {
      loaded = catalog
      return catalog
    })
    .catch((error: unknown) => {
      reportError({
        message: 'Failed to load device catalog',
        error,
        source: 'deviceCatalogService.loadDeviceCatalog',
      })
      return {}
    })
    .finally(() => {
      pending = undefined
    })
  return pending
}

export const getLoadedDeviceCatalog = (): DeviceCatalog | undefined => loaded
