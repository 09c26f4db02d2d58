import { reportError, reportInfo } from '@/shared/services/logger'
import type {
  SearchCatalog,
  SearchedCategory,
  SearchMessage,
  SearchRequest,
  SearchRequests,
} from './searchMessages'

const source = 'searchWorkerClient'
const longestWait = 2000

/** The worker; null once it has failed: then it isn't tried again while the page lives. */
let worker: Worker | null | undefined
let lastId = 0
const waiting = new Map<number, (answer: unknown) => void>()

/** Ends the worker. Whoever waits is told at once, and works on the page from now on. */
function giveUp(message: string, error: unknown): void {
  reportError({ message, error, source })
  worker?.terminate()
  worker = null
  for (const resolve of [...waiting.values()]) resolve(null)
}

/** Searches beside the page; null where there is none. */
export function getSearchWorker(): Worker | null {
  if (worker !== undefined) return worker
  if (typeof Worker === 'undefined') {
    worker = null
    return worker
  }
  try {
    worker = new Worker(new URL('./search.worker.ts', import.meta.url), { type: 'module' })
    worker.onmessage = ({ data: { type: _, requestId, ...answer } }) => waiting.get(requestId)?.(answer)
    // A script that doesn't load ends here, too: the constructor says nothing of it.
    worker.onerror = (event) => giveUp('Search worker error', event.message || event)
    reportInfo({ message: 'Search worker initialized', source })
  } catch (error) {
    giveUp('Failed to create search worker — falling back to main thread', error)
  }
  return worker ?? null
}

export const isSearchWorkerAvailable = (): boolean => getSearchWorker() !== null

const post = (message: SearchMessage) => getSearchWorker()?.postMessage(message)

export const indexSearchCategories = (categories: readonly SearchedCategory[]) =>
  post({ type: 'INDEX', categories })

export const indexSearchCatalog = (suggestions: SearchCatalog) => post({ type: 'INDEX_CATALOG', suggestions })

function ask<Type extends SearchRequest>(
  type: Type,
  asks: SearchRequests[Type]['asks'],
): Promise<SearchRequests[Type]['answers'] | null> {
  const asked = getSearchWorker()
  if (!asked) return Promise.resolve(null)
  return new Promise((resolve) => {
    const requestId = ++lastId
    const finish = (answer: unknown) => {
      clearTimeout(timer)
      waiting.delete(requestId)
      resolve(answer as SearchRequests[Type]['answers'] | null)
    }
    const timer = setTimeout(() => finish(null), longestWait)
    waiting.set(requestId, finish)
    asked.postMessage({ type, requestId, ...asks })
  })
}

/** Searches in the worker. Null says that it didn't answer: the caller then searches on the page. */
export const searchInWorker = (asks: SearchRequests['SEARCH']['asks']) => ask('SEARCH', asks)

type Suggest = SearchRequests['SUGGEST']
type Answer = Suggest['answers'] | null

let underWay: Promise<Answer> | null = null
let next: { asks: Suggest['asks']; resolve: (answer: Answer) => void } | null = null

function suggest(asks: Suggest['asks']): Promise<Answer> {
  const request = ask('SUGGEST', asks).finally(() => {
    underWay = null
    const waited = next
    next = null
    if (waited) void suggest(waited.asks).then(waited.resolve)
  })
  underWay = request
  return request
}

/** Asks for suggestions, one after the other: of those that wait only the newest is asked, others get null at once. */
export function suggestInWorker(asks: Suggest['asks']): Promise<Answer> {
  if (!underWay || !getSearchWorker()) return suggest(asks)
  next?.resolve(null)
  return new Promise((resolve) => {
    next = { asks, resolve }
  })
}
