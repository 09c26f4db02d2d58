import {
  type ComponentProps,
  type ComponentType,
  createElement,
  type FunctionComponent,
  lazy,
  useState,
} from 'react'
import { performanceMonitor } from '@/shared/services/performanceMonitor'
import { noteAwaited } from './awaited'
import { isInUse } from './isInUse'
import { isLeaving } from './isLeaving'
import { isServerThere } from './isServerThere'
import { reloadApp } from './reloadApp'

// biome-ignore lint/suspicious/noExplicitAny: a loader serves components with any props
type AnyComponent = ComponentType<any>
type Factory<T extends AnyComponent> = () => Promise<{ default: T }>

export type PreloadableComponent<T extends AnyComponent> = FunctionComponent<ComponentProps<T>> & {
  /** Fetches the chunk before it is shown. */
  preload: Factory<T>
}

const guardKey = 'chunk_load_reload'
const chunkFailures = [
  'Failed to fetch',
  'dynamically imported module',
  'Importing a module script failed',
  'Unable to preload CSS',
]

/** Right after a failure React asks once more, and has to get the same answer to pass it on. */
const newAttemptAfter = 1000

/** Several chunks may be missing at once: the first failure answers for all until the page goes away. */
let isReloading = false

/** What a reload did not bring, the next one right after it won't bring either. */
const nextReloadAfter = 60_000
let gaveUpAt = Number.NEGATIVE_INFINITY

export function isChunkFailure(error: unknown): boolean {
  if (!(error instanceof Error)) return false
  return error.name === 'ChunkLoadError' || chunkFailures.some((text) => error.message.includes(text))
}

/** Failures while the server did not answer, though the browser took the network for present. */
const unanswered = new WeakSet<object>()

/** What was never fetched, and can't be now: it comes with the network. */
export const isMissingOffline = (error: unknown) =>
  isChunkFailure(error) && (navigator.onLine === false || unanswered.has(error as Error))

/**
 * Whether this page was reloaded because code was missing; asked once, so that a much later failure may reload again.
 */
function takeGuard(): boolean {
  try {
    const isSet = sessionStorage.getItem(guardKey) !== null
    sessionStorage.removeItem(guardKey)
    return isSet
  } catch {
    return false
  }
}

/** Answers false where the mark would not survive the reload: the page could then reload for ever. */
function setGuard(): boolean {
  try {
    sessionStorage.setItem(guardKey, 'true')
    return true
  } catch {
    return false
  }
}

/** Answers whether the page is about to load anew. */
function reloadForMissingChunk(): boolean {
  if (isReloading) return true
  if (isInUse()) return false // What is missing can wait for what somebody is in the middle of.
  if (takeGuard()) gaveUpAt = Date.now()
  if (Date.now() - gaveUpAt < nextReloadAfter || !setGuard()) return false
  isReloading = true
  reloadApp({ hard: true })
  return true
}

/** Answers whether the page goes away for it. Without a network a reload could only lose the page that still works. */
export const isReplacedFor = (error: unknown): boolean =>
  isChunkFailure(error) && !isMissingOffline(error) && (isLeaving() || reloadForMissingChunk())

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
  let failedAt = Number.POSITIVE_INFINITY

  const load: Factory<T> = async () => {
    performanceMonitor.start(mark)
    try {
      loading ??= factory()
      noteAwaited(loading)
      const module = await loading
      performanceMonitor.end(mark)
      return module
    } catch (error) {
      loading = undefined
      failedAt = Date.now()
      performanceMonitor.end(mark, { error: true })
      // Without a network nobody is asked: it may be back before the answer, which would then reload the page.
      const isAway = async () => navigator.onLine === false || !(await isServerThere())
      if (isChunkFailure(error) && !isLeaving() && (await isAway())) unanswered.add(error as Error)
      if (!isReplacedFor(error)) throw error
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
  const create = () => lazy(() => (loaded ? handOver(loaded) : load()))
  let current = create()
  // React keeps a failed load for good; who comes back when the network does gets a new one.
  const chooseCurrent = () => {
    if (Date.now() - failedAt > newAttemptAfter) {
      failedAt = Number.POSITIVE_INFINITY
      current = create()
    }
    return current
  }
  // biome-ignore lint/correctness/noComponentHookFactories: like "lazy", called once for each component
  function Loaded(props: ComponentProps<T>) {
    const [Component] = useState(chooseCurrent)
    return createElement(Component as ComponentType<ComponentProps<T>>, props)
  }
  return Object.assign(Loaded, { displayName: componentName, preload })
}
