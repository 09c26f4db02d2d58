/*
 * Checks that the watchdog leaves a downloaded bundle alone once the mounted mark appears, and
 * resets it through the stubbed phone shell when the mark never comes.
 */
import { beforeEach, expect, test, vi } from 'vitest'

const reset = vi.fn(async () => {})
const Preferences = { get: async () => ({ value: '2.0.0' }), set: async () => {}, remove: async () => {} }

beforeEach(() => {
  reset.mockClear()
  // `hasStarted` lives in the module, so each case needs a fresh import; otherwise the second
  // would start no watch.
  vi.resetModules()
  vi.useFakeTimers()
  delete document.documentElement.dataset.mounted
  vi.spyOn(window.location, 'reload').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.stubGlobal('kvrPhoneShell', {
    isNativePlatform: () => true,
    Plugins: { Preferences, WebBundles: { reset } },
  })
})

test.each([
  ['keeps a downloaded version that mounts', true],
  ['gives up a downloaded version that never mounts', false],
])('%s', async (_name, mounts) => {
  const { startMountWatchdog } = await import('./mountWatchdog')
  startMountWatchdog()
  startMountWatchdog()
  if (mounts) document.documentElement.dataset.mounted = 'true'
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reset).toHaveBeenCalledTimes(mounts ? 0 : 1)
})
