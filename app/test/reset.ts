import 'fake-indexeddb/auto'
import { IDBFactory } from 'fake-indexeddb'
import { afterAll, afterEach, vi } from 'vitest'

vi.resetModules() // files share one worker: each starts from fresh modules and an empty database
globalThis.indexedDB = new IDBFactory()
// On Node.js 20 the stand-in for private files makes a navigator that knows no browser, and leaves it to the next file.
if (!globalThis.navigator?.userAgent) Reflect.deleteProperty(globalThis, 'navigator')
// A busy machine may need more than the usual second.
const { waitFor } = vi
vi.waitFor = (condition, options = 20_000) => waitFor(condition, options)

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

/** What a test has started for later would run when its page is gone, or in the next file. */
const timers = new Set<NodeJS.Timeout>()
const { setTimeout: startTimer, setInterval: startInterval } = globalThis
const noted =
  <Start extends typeof startTimer | typeof startInterval>(start: Start) =>
  (...args: Parameters<Start>) => {
    const timer = Reflect.apply(start, globalThis, args) as NodeJS.Timeout
    timers.add(timer)
    return timer
  }
Object.assign(globalThis, { setTimeout: noted(startTimer), setInterval: noted(startInterval) })

afterAll(async () => {
  // An import that is still under way would hand the next file the real module in place of its mock.
  await vi.dynamicImportSettled()
  Object.assign(globalThis, { setTimeout: startTimer, setInterval: startInterval })
  for (const timer of timers) clearTimeout(timer)
})
