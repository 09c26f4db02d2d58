import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { type FetchOptions, hashKey, queryClient } from './queryClient'

export interface QueryOptions<T, S> extends FetchOptions<T> {
  enabled?: boolean
  select?: (data: T) => S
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

type QueryState<S> = Omit<QueryResult<S>, 'refetch'> & { hash: string }

export function useQuery<T, S = T>(options: QueryOptions<T, S>): QueryResult<S> {
  const { queryKey, staleTime = 60_000, enabled = true } = options
  const { refetchInterval = 0, refetchIntervalInBackground = false } = options
  const hash = hashKey(queryKey)
  const latest = useRef({ ...options, hash })
  useLayoutEffect(() => {
    latest.current = { ...options, hash }
  })

  const initialState = (): QueryState<S> => {
    const cached = queryClient.getQueryData<T>(queryKey)
    const data = cached === undefined ? undefined : selected(cached, options.select)
    return { hash, data, isLoading: enabled && cached === undefined, isError: false, error: null }
  }
  const [stored, setState] = useState(initialState)
  let state = stored
  if (stored.hash !== hash) {
    state = initialState() // Never the data of another key, not even for one frame.
    setState(state)
  }

  const patch = useCallback(
    (values: Partial<QueryState<S>>) =>
      setState((current) => (current.hash === hash ? { ...current, ...values } : current)),
    [hash],
  )

  const load = useCallback(async () => {
    const { queryKey, queryFn, hash: currentHash } = latest.current
    if (currentHash !== hash) return
    const isLoading = queryClient.getQueryData(queryKey) === undefined
    patch({ isError: false, error: null, ...(isLoading && { isLoading }) })
    try {
      const data = await queryClient.fetchQuery({ queryKey, queryFn, staleTime })
      patch({ data: selected(data, latest.current.select), isLoading: false })
    } catch (error) {
      patch({ isError: true, error, isLoading: false })
    }
  }, [hash, staleTime, patch])

  useEffect(() => {
    if (!enabled) return
    const unsubscribe = queryClient.subscribe(latest.current.queryKey, (data) => {
      if (data === undefined) return patch({ data })
      // Whoever fetched it, an earlier failure is over.
      patch({ data: selected(data as T, latest.current.select), isError: false, error: null })
    })
    void load()
    return unsubscribe
  }, [enabled, load, patch])

  useEffect(() => {
    if (!enabled || !(refetchInterval > 0)) return
    const { queryKey } = latest.current
    let running = false
    const timer = setInterval(async () => {
      // A slow answer must not overwrite the one that was asked for after it.
      if (running || (document.hidden && !refetchIntervalInBackground)) return
      running = true
      try {
        const data = await latest.current.queryFn()
        if (latest.current.hash === hash) queryClient.setQueryData(queryKey, data, staleTime)
      } catch {
        // The data shown stays; the next round tries again.
      }
      running = false
    }, refetchInterval)
    return () => clearInterval(timer)
  }, [enabled, refetchInterval, refetchIntervalInBackground, staleTime, hash])

  const refetch = useCallback(() => {
    queryClient.invalidateQueries(latest.current.queryKey)
    return load()
  }, [load])

  const { data, isLoading, isError, error } = state
  return { data, isLoading, isError, error, refetch }
}

const selected = <T, S>(data: T, select?: (data: T) => S): S =>
  select ? select(data) : (data as unknown as S)
