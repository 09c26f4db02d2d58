/** Anything that serialises to JSON; equal texts are the same key. */
export type QueryKey = unknown

export interface FetchOptions<T> {
  queryKey: QueryKey
  queryFn: () => Promise<T> | T
  /** Milliseconds for which cached data is taken without asking again. */
  staleTime?: number | undefined
}

interface Entry {
  data: unknown
  storedAt: number
  staleTime?: number | undefined
}

type Listener = (data: unknown) => void

export const hashKey = (key: QueryKey): string => JSON.stringify(key) ?? ''

const maxEntries = 500

function createQueryClient() {
  const entries = new Map<string, Entry>()
  const listeners = new Map<string, Set<Listener>>()
  const running = new Map<string, Promise<unknown>>()

  function store(hash: string, data: unknown, staleTime?: number) {
    entries.delete(hash) // Stored again at the end, so the first entries are the oldest.
    if (data !== undefined) entries.set(hash, { data, storedAt: Date.now(), staleTime })
    if (entries.size > maxEntries) {
      const unused = [...entries.keys()].find((candidate) => !listeners.has(candidate))
      if (unused !== undefined) entries.delete(unused)
    }
    for (const listener of [...(listeners.get(hash) ?? [])]) listener(data)
  }

  return {
    getQueryData: <T>(key: QueryKey): T | undefined => entries.get(hashKey(key))?.data as T | undefined,

    /** Cached data while it is fresh, else what the function gives. Callers at the same time share one run. */
    async fetchQuery<T>({ queryKey, queryFn, staleTime }: FetchOptions<T>): Promise<T> {
      const hash = hashKey(queryKey)
      const entry = entries.get(hash)
      if (entry && Date.now() - entry.storedAt < (staleTime ?? entry.staleTime ?? 0)) return entry.data as T
      if (running.has(hash)) return running.get(hash) as Promise<T>
      const run = Promise.resolve()
        .then(queryFn)
        .then((data) => {
          // Data stored or invalidated meanwhile is newer than this answer.
          if (running.get(hash) !== run) return (entries.get(hash)?.data ?? data) as T
          store(hash, data, staleTime)
          return data
        })
        .finally(() => {
          if (running.get(hash) === run) running.delete(hash)
        })
      running.set(hash, run)
      return run
    },

    /** Undefined data removes the key. */
    setQueryData(key: QueryKey, data: unknown, staleTime?: number): void {
      const hash = hashKey(key)
      running.delete(hash)
      store(hash, data, staleTime)
    },

    invalidateQueries(key: QueryKey): void {
      const hash = hashKey(key)
      running.delete(hash)
      const entry = entries.get(hash)
      if (entry) entry.storedAt = Number.NEGATIVE_INFINITY
    },

    subscribe(key: QueryKey, listener: Listener): () => void {
      const hash = hashKey(key)
      const group = listeners.get(hash) ?? new Set()
      listeners.set(hash, group.add(listener))
      return () => {
        group.delete(listener)
        if (group.size === 0 && listeners.get(hash) === group) listeners.delete(hash)
      }
    },
  }
}

/** The one cache of remote and slow data. */
export const queryClient = createQueryClient()
