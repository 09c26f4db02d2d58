import { beforeEach, expect, type MockInstance, test, vi } from 'vitest'
import { appStorage } from '@/shared/services/settings'

const container = Object.assign(new EventTarget(), {
  controller: null as object | null,
  getRegistration: async () => undefined,
  getRegistrations: async () => [],
})
let reload: MockInstance
let visibility: DocumentVisibilityState = 'visible'

beforeEach(() => {
  vi.resetModules()
  reload = vi.spyOn(window.location, 'reload').mockImplementation(() => {})
  localStorage.clear()
  sessionStorage.clear()
  visibility = 'visible'
  container.controller = null
  vi.stubGlobal('navigator', { onLine: true, serviceWorker: container })
  vi.spyOn(document, 'visibilityState', 'get').mockImplementation(() => visibility)
  vi.spyOn(console, 'info').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

async function startWithController(controller: object | null) {
  container.controller = controller
  const { startUpdateOrchestrator } = await import('./swUpdateOrchestrator')
  startUpdateOrchestrator()
  const replaceWorker = () => {
    container.controller = {}
    container.dispatchEvent(new Event('controllerchange'))
  }
  const show = (state: DocumentVisibilityState) => {
    visibility = state
    document.dispatchEvent(new Event('visibilitychange'))
  }
  return { replaceWorker, show }
}

test('the first worker of a device reloads nothing; a new one reloads the tab once nobody looks', async () => {
  const { replaceWorker, show } = await startWithController(null)
  replaceWorker()
  show('hidden')
  expect(reload).not.toHaveBeenCalled()
  show('visible')
  replaceWorker()
  expect(reload).not.toHaveBeenCalled()
  show('hidden')
  expect(reload).toHaveBeenCalledTimes(1)
})

test('a half-written form is not reloaded away, and no tab reloads twice a minute', async () => {
  const { replaceWorker, show } = await startWithController({})
  document.body.innerHTML = '<div role="dialog"></div>'
  show('hidden')
  replaceWorker()
  expect(reload).not.toHaveBeenCalled()
  document.body.innerHTML = ''
  sessionStorage.setItem('kvr:swReloadedAt', String(Date.now() - 30_000))
  show('visible')
  expect(reload).not.toHaveBeenCalled()
})

test('a stale build recovers once, and a current one clears the mark', async () => {
  let buildId = 'newer'
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ version: '1', buildId })))
  const check = async () => (await import('./staleBundleGuard')).checkBundleFreshness('test')
  const { appBuildId } = await import('@/shared/services/config')

  expect(await check()).toBe(true)
  expect(reload).toHaveBeenCalledTimes(1)
  vi.resetModules() // the page loads anew
  expect(await check()).toBe(false)
  buildId = appBuildId
  expect(await check()).toBe(false)
  expect(appStorage.get('staleBundleTarget')).toBeNull()
  expect(reload).toHaveBeenCalledTimes(1)
})

test('a tab that hears of another build each time reloads once a minute', async () => {
  let build = 0
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ buildId: `build-${build++}` })))
  const now = vi.spyOn(Date, 'now')
  const loads: boolean[] = []
  for (const seconds of [0, 5, 55, 65]) {
    vi.resetModules() // the page loads anew
    now.mockReturnValue(1_000_000_000 + seconds * 1000)
    loads.push(await (await import('./staleBundleGuard')).checkBundleFreshness('test'))
  }
  now.mockRestore()
  expect(loads).toEqual([true, false, false, true])
})

test('a first visit that lost its network fetches the offline copy once there is one again', async () => {
  const register = vi.fn(async () => undefined)
  Object.assign(container, { register })
  vi.stubGlobal('fetch', async () => new Response('{}'))
  const { startUpdates } = await import('.')
  startUpdates()
  await vi.waitFor(() => expect(register).toHaveBeenCalledTimes(1))
  window.dispatchEvent(new Event('online'))
  await vi.waitFor(() => expect(register).toHaveBeenCalledTimes(2))
})

test('of several new versions only the latest is offered', async () => {
  const { installUpdateToast } = await import('./swUpdateOrchestrator')
  const { toastStore } = await import('@/shared/services/showToast')
  const { eventBus } = await import('@/shared/services/eventBus')
  const stop = installUpdateToast()
  const accept = vi.fn()
  eventBus.publish('sw:update-available', { accept: () => {} })
  eventBus.publish('sw:update-available', { accept })
  stop()
  expect(toastStore.getState()).toHaveLength(1)
  toastStore.getState()[0]?.action?.onClick()
  expect(accept).toHaveBeenCalledOnce()
})

test('the copy on the device stays when no server can replace it', async () => {
  const clearWorkers = vi.spyOn(container, 'getRegistrations')
  const { hardRefresh } = await import('./staleBundleGuard')
  vi.stubGlobal('fetch', async () => Promise.reject(new TypeError('Failed to fetch')))
  await hardRefresh()
  expect(clearWorkers).not.toHaveBeenCalled()
  vi.stubGlobal('fetch', async () => new Response('{}'))
  await hardRefresh()
  expect(clearWorkers).toHaveBeenCalledOnce()
  expect(reload).toHaveBeenCalledOnce()
})

test('an accepted version is fetched when the browser keeps the old worker in charge', async () => {
  vi.useFakeTimers()
  const waiting = { postMessage: vi.fn() }
  const register = async () => Object.assign(new EventTarget(), { waiting, active: {} })
  vi.stubGlobal('navigator', { onLine: true, serviceWorker: Object.assign(container, { register }) })
  vi.stubGlobal('fetch', async () => new Response('{}'))
  container.controller = {}
  const { eventBus } = await import('@/shared/services/eventBus')
  const stop = eventBus.subscribe('sw:update-available', ({ accept }) => accept?.())
  const { registerServiceWorker } = await import('./registerServiceWorker')
  await registerServiceWorker()
  stop()
  expect(waiting.postMessage).toHaveBeenCalledWith('activate')
  expect(reload).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(5000)
  expect(reload).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

test('the first worker of a device is offered to nobody, even where it is in charge early', async () => {
  const worker = Object.assign(new EventTarget(), { state: 'installed' })
  const registration = Object.assign(new EventTarget(), { installing: worker, active: null as object | null })
  const register = async () => registration
  vi.stubGlobal('navigator', { onLine: true, serviceWorker: Object.assign(container, { register }) })
  container.controller = worker
  const { eventBus } = await import('@/shared/services/eventBus')
  const offer = vi.fn()
  const stop = eventBus.subscribe('sw:update-available', offer)
  const { registerServiceWorker } = await import('./registerServiceWorker')
  await registerServiceWorker()
  const install = () => {
    registration.dispatchEvent(new Event('updatefound'))
    worker.dispatchEvent(new Event('statechange'))
  }
  install()
  expect(offer).not.toHaveBeenCalled()
  registration.active = {}
  install()
  expect(offer).toHaveBeenCalled()
  stop()
})
