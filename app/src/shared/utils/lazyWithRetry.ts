import { type ComponentType, type LazyExoticComponent, lazy } from 'react'
import { performanceMonitor } from '@/shared/services/performanceMonitor'
import { reloadApp } from './reloadApp'

// biome-ignore lint/suspicious/noExplicitAny: a loader serves components with any props
type AnyComponent = ComponentType<any>
type Factory<T extends AnyComponent> = () => Promise<{ default: T }>

export type PreloadableComponent<T extends AnyComponent> = LazyExoticComponent<T> & {
  /** Fetches the chunk before it is shown. */
  preload: Factory<T>
}

const guardKey = 'chunk_load_reload'
const chunkFailures = ['Failed to fetch', 'dynamically imported module', 'Importing a module script failed']

/** Stands in for the stored mark where session storage is blocked. */
let hasRequestedReload = false

function isChunkFailure(error: unknown): boolean {
  if (!(error instanceof Error)) return false
  return error.name === 'ChunkLoadError' || chunkFailures.some((text) => error.message.includes(text))
}

function wasReloaded(): boolean {
  try {
    return hasRequestedReload || sessionStorage.getItem(guardKey) !== null
  } catch {
    return hasRequestedReload
  }
}

function clearGuard(): void {
  hasRequestedReload = false
  try {
    sessionStorage.removeItem(guardKey)
  } catch {
    // Nothing was stored.
  }
}

/** Answers false where the mark would not survive the reload: the page could then reload for ever. */
function setGuard(): boolean {
  hasRequestedReload = true
  try {
    sessionStorage.setItem(guardKey, 'true')
    return true
  } catch {
    return false
  }
}

/**
 * A component in a chunk of its own. After a deployment the running page can ask for chunks that are gone: the
 * first such failure reloads the page, a second one in a row reaches the nearest error boundary.
 */
export function lazyWithRetry<T extends AnyComponent>(
  factory: Factory<T>,
  { componentName = 'LazyComponent' } = {},
): PreloadableComponent<T> {
  const mark = `lazyLoad:${componentName}`
  let loading: ReturnType<Factory<T>> | undefined
  let loaded: Awaited<ReturnType<Factory<T>>> | undefined

  const load: Factory<T> = async () => {
    performanceMonitor.start(mark)
    try {
      loading ??= factory()
      const module = await loading
      performanceMonitor.end(mark)
      return module
    } catch (error) {
      loading = undefined
      performanceMonitor.end(mark, { error: true })
      // Without a network a reload could only lose the page that still works.
      if (!isChunkFailure(error) || navigator.onLine === false) throw error
      if (wasReloaded()) {
        clearGuard()
        throw error
      }
      if (!setGuard()) throw error
      reloadApp({ hard: true })
      return new Promise(() => {}) // What is on screen stays until the page goes away.
    }
  }
  const preload: Factory<T> = () => {
    loading ??= factory()
    loading.then(
      (module) => {
        loaded = module
      },
      () => {
        loading = undefined // A failed preload must not decide the load that a person then asks for.
      },
    )
    return loading
  }
  // React shows a placeholder for 300 ms once it has to wait at all. Handed over within the call, a preloaded
  // component stands there at once, and takes what somebody types right after the key that opens it.
  const handOver = (module: NonNullable<typeof loaded>) => {
    // biome-ignore lint/suspicious/noThenProperty: stands in for the promise that React expects
    const answered = { then: (use: (value: typeof module) => void) => use(module) }
    return answered as unknown as ReturnType<Factory<T>>
  }
  return Object.assign(
    lazy(() => (loaded ? handOver(loaded) : load())),
    { preload },
  )
}
