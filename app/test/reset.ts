import 'fake-indexeddb/auto'
import { IDBFactory } from 'fake-indexeddb'
import { afterEach, vi } from 'vitest'

vi.resetModules() // files share one worker: each starts from fresh modules and an empty database
globalThis.indexedDB = new IDBFactory()
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})
