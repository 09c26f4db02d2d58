import 'fake-indexeddb/auto'
import { IDBFactory } from 'fake-indexeddb'
import { afterAll, afterEach, vi } from 'vitest'

vi.resetModules() // files share one worker: each starts from fresh modules and an empty database
// The test runner remembers by which factory a file mocked a module, and would use it in all later files that mock the
// same one without a factory.
interface Runner {
  evaluatedModules: { idToModuleMap: Map<string, { meta?: object }> }
}
const { evaluatedModules } = (globalThis as unknown as { __vitest_worker__: Runner }).__vitest_worker__
for (const module of evaluatedModules.idToModuleMap.values())
  if (module.meta && 'mockedModule' in module.meta) module.meta = undefined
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
