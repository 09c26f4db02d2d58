import { useQuery as useCachedQuery } from '@tanstack/react-query'
import { useCallback, useEffect, useEffectEvent } from 'react'
import { cache, cacheKey, type FetchOptions, queryClient, textOf } from './queryClient'

export interface QueryOptions<T, S> extends FetchOptions<T> {
  enabled?: boolean
  select?: (data: T) => S
  /** Milliseconds for which data stays after its last use; 5 minutes where it is missing. */
  gcTime?: number
  /** Milliseconds between two fetches; none when 0 or missing. */
  refetchInterval?: number
  refetchIntervalInBackground?: boolean
}

export interface QueryResult<S> {
  data: S | undefined
  isLoading: boolean
  isError: boolean
  error: unknown
  refetch: () => Promise<void>
}

/** Asks the server, or whatever else is slow, and shares the answer with whoever asks the same. */
export function useQuery<T, S = T>(options: QueryOptions<T, S>): QueryResult<S> {
  const { queryKey, queryFn, select, staleTime = 60_000, gcTime, enabled = true } = options
  const query = useCachedQuery<T, unknown, S, [string]>(
    {
      queryKey: cacheKey(queryKey),
      queryFn: async () => queryFn(),
      staleTime,
      enabled,
      ...(select && { select }),
      ...(gcTime !== undefined && { gcTime }),
    },
    cache,
  )
  useRepeatedFetch(options)

  const { data, isLoading, refetch: fetchAgain } = query
  const isError = query.isError && !query.isFetching // A new try clears the failure.
  const refetch = useCallback(async () => void (await fetchAgain()), [fetchAgain])
  return { data, isLoading, isError, error: isError ? query.error : null, refetch }
}

/** The library's own interval would show a failed round as an error of data that is still good. */
function useRepeatedFetch<T, S>({
  queryKey,
  queryFn,
  enabled = true,
  refetchInterval = 0,
  refetchIntervalInBackground = false,
}: QueryOptions<T, S>) {
  const key = textOf(queryKey)
  const fetchOnce = useEffectEvent(async () => {
    const before = queryClient.getQueryData(queryKey)
    const data = await queryFn()
    // An answer that was stored meanwhile is newer.
    if (queryClient.getQueryData(queryKey) === before) queryClient.setQueryData(queryKey, data)
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies(key): another key starts its own rhythm
  useEffect(() => {
    if (!enabled || !(refetchInterval > 0)) return
    let isRunning = false
    const timer = setInterval(async () => {
      if (isRunning || (document.hidden && !refetchIntervalInBackground)) return
      isRunning = true
      await fetchOnce().catch(() => {}) // The data shown stays; the next round tries again.
      isRunning = false
    }, refetchInterval)
    return () => clearInterval(timer)
  }, [key, enabled, refetchInterval, refetchIntervalInBackground])
}
