import { notifyManager, onlineManager, QueryClient } from '@tanstack/react-query'

/** Anything that serialises to JSON; equal texts are the same key. */
export type QueryKey = unknown

export interface FetchOptions<T> {
  queryKey: QueryKey
  queryFn: () => Promise<T> | T
  /** Milliseconds for which cached data is taken without asking again. */
  staleTime?: number | undefined
}

type Listener = (data: unknown) => void

export const textOf = (key: QueryKey): string => JSON.stringify(key) ?? ''
export const cacheKey = (key: QueryKey): [string] => [textOf(key)]
const only = (key: QueryKey) => ({ queryKey: cacheKey(key), exact: true })

notifyManager.setScheduler(queueMicrotask) // Answers show in the next frame, not in one of the next.

/** A query may well read what is on the device, so it runs offline too; a failure is shown, not tried again. */
export const cache = new QueryClient({
  defaultOptions: {
    queries: { networkMode: 'always', retry: false, refetchOnWindowFocus: false, refetchOnReconnect: true },
    mutations: { networkMode: 'always' },
  },
})
cache.mount() // without this the cache would never hear of the network's return
// It takes each page for online at first, and a return without a loss before would be no news.
onlineManager.setOnline(globalThis.navigator?.onLine !== false)

/** The one cache of remote and slow data. */
export const queryClient = {
  getQueryData: <T>(key: QueryKey): T | undefined => cache.getQueryData<T>(cacheKey(key)),

  /** Cached data while it is fresh, else what the function gives. Callers at the same time share one run. */
  fetchQuery: <T>({ queryKey, queryFn, staleTime }: FetchOptions<T>): Promise<T> =>
    cache.fetchQuery({
      queryKey: cacheKey(queryKey),
      queryFn: async () => queryFn(),
      ...(staleTime !== undefined && { staleTime }),
    }),

  /** Undefined data removes what is there. The freshness time serves callers that name none themselves. */
  setQueryData(key: QueryKey, data: unknown, staleTime?: number): void {
    if (data === undefined) return void cache.resetQueries(only(key))
    if (staleTime !== undefined) cache.setQueryDefaults(cacheKey(key), { staleTime })
    cache.setQueryData(cacheKey(key), data)
    // An answer still on its way is older. Whoever waits for it gets the new data.
    void cache.cancelQueries(only(key))
  },

  /** Screens that show the data ask again at once. */
  invalidateQueries(key: QueryKey): void {
    const invalidate = () => void cache.invalidateQueries(only(key))
    // An answer still on its way may be older than the change: it is stale too.
    void cache
      .getQueryCache()
      .find(only(key))
      ?.promise?.then(invalidate, () => {})
    invalidate()
  },

  subscribe(key: QueryKey, listener: Listener): () => void {
    const text = textOf(key)
    return cache.getQueryCache().subscribe((event) => {
      if (event.type === 'updated' && event.action.type === 'success' && event.query.queryKey[0] === text)
        listener(event.query.state.data)
    })
  },
}
