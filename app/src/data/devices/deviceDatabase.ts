import type { DeviceCatalog, OpenRecord } from '@/types'
import { assembleCatalog, registerDevice } from './assembleCatalog'
import { DEVICE_CATEGORIES } from './deviceCategories'

/**
 * For tests and measurements, since screens fetch the catalogue: all of it in memory, also as the global `devices`.
 * Load it with `import()` only: every device comes with it.
 */
interface CatalogGlobals {
  devices?: DeviceCatalog
  registerDevice?: (path: string, value: unknown) => unknown
  markDevicesNormalized?: () => void
}
const globals = globalThis as CatalogGlobals

const deviceDatabase = globals.devices ?? {}
globals.devices = deviceDatabase
globals.registerDevice = (path, value) => registerDevice(deviceDatabase, path, value)
globals.markDevicesNormalized ??= () => {
  Object.defineProperty(deviceDatabase, '__normalized', { value: true, writable: true, configurable: true })
}

const files = import.meta.glob<OpenRecord>('./catalog/*.json', { eager: true, import: 'default' })
assembleCatalog(DEVICE_CATEGORIES, Object.values(files), deviceDatabase)
globals.markDevicesNormalized()
delete globals.registerDevice

export default deviceDatabase
