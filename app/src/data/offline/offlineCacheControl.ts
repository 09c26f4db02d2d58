import { reportInfo, reportWarn } from '@/shared/services/logger'

/** The worker that keeps the whole application on the device. */
export const precacheWorker = '/sw.js'

/** Files that other applications handed over and nobody has taken in yet: data, not a copy of the pages. */
const retainedCache = 'kvr-received-files'

interface WorkerContainer extends ServiceWorkerContainer {
  __kvrPrecacheBlocked?: boolean
}

const container = (): WorkerContainer | undefined =>
  typeof navigator === 'undefined' ? undefined : navigator.serviceWorker

const countTrue = (answers: PromiseSettledResult<boolean>[]) =>
  answers.filter((answer) => answer.status === 'fulfilled' && answer.value).length

/** Answers how many were removed. */
export async function unregisterServiceWorkers(): Promise<number> {
  const workers = container()
  if (!workers) return 0
  try {
    const registrations = await workers.getRegistrations()
    return countTrue(await Promise.allSettled(registrations.map((worker) => worker.unregister())))
  } catch (error) {
    reportWarn({
      message: 'Offline opt-out: unregistering service workers failed',
      error,
      source: 'offlineCacheControl.unregisterServiceWorkers',
    })
    return 0
  }
}

/** Answers how many were deleted. */
export async function deleteCacheStorage(): Promise<number> {
  if (typeof caches === 'undefined') return 0
  try {
    const names = (await caches.keys()).filter((name) => name !== retainedCache)
    return countTrue(await Promise.allSettled(names.map((name) => caches.delete(name))))
  } catch (error) {
    reportWarn({
      message: 'Offline opt-out: deleting CacheStorage failed',
      error,
      source: 'offlineCacheControl.deleteCacheStorage',
    })
    return 0
  }
}

/** Keeps the worker away while offline caching is off, whoever asks for it. */
export function blockPrecacheRegistration(): void {
  const workers = container()
  if (!workers || workers.__kvrPrecacheBlocked || typeof workers.register !== 'function') return
  const register = workers.register.bind(workers)
  const guarded = async (scriptURL: string | URL, options?: RegistrationOptions) => {
    if (new URL(scriptURL, window.location.href).pathname !== precacheWorker)
      return register(scriptURL, options)
    reportInfo({
      message: 'Blocked precache service-worker registration (offline caching disabled)',
      source: 'offlineCacheControl.blockPrecacheRegistration',
      context: { scriptURL: String(scriptURL) },
    })
  }
  workers.register = guarded as typeof workers.register
  workers.__kvrPrecacheBlocked = true
}
