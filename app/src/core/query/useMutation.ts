import { useCallback, useLayoutEffect, useRef, useState } from 'react'
import { reportError } from '@/shared/services/logger'
import { hashKey, type QueryKey, queryClient } from './queryClient'

export interface MutationOptions<T, V> {
  mutationFn: (variables: V) => Promise<T> | T
  onSuccess?: (data: T) => void
  onError?: (error: unknown) => void
  /** Puts the expected result into the cache; `snapshots` holds what was there, by the JSON text of the key. */
  onOptimisticUpdate?: (variables: V, snapshots: Record<string, unknown>) => void
  /** Keys that the change makes stale, and that go back to their old data when it fails. */
  invalidateQueries?: readonly QueryKey[]
}

interface MutationState<T> {
  isLoading: boolean
  isError: boolean
  error: unknown
  data: T | undefined
}

const idle = { isLoading: false, isError: false, error: null, data: undefined }

export function useMutation<T, V = void>(options: MutationOptions<T, V>) {
  const [state, setState] = useState<MutationState<T>>(idle)
  const latest = useRef(options)
  useLayoutEffect(() => {
    latest.current = options
  })

  const mutateAsync = useCallback(async (variables: V): Promise<T> => {
    const { invalidateQueries: keys = [], onOptimisticUpdate } = latest.current
    setState((current) => ({ ...current, isLoading: true, isError: false, error: null }))
    const snapshots: Record<string, unknown> = {}
    if (onOptimisticUpdate) {
      for (const key of keys) snapshots[hashKey(key)] = queryClient.getQueryData(key)
      try {
        onOptimisticUpdate(variables, snapshots)
      } catch (error) {
        reportError({ message: 'Optimistic update failed', error, context: 'useMutation' })
      }
    }
    let data: T
    try {
      data = await latest.current.mutationFn(variables)
    } catch (error) {
      if (onOptimisticUpdate) for (const key of keys) queryClient.setQueryData(key, snapshots[hashKey(key)])
      setState((current) => ({ ...current, isLoading: false, isError: true, error }))
      latest.current.onError?.(error)
      throw error
    }
    // From here on the change has happened: nothing below may roll it back.
    for (const key of keys) queryClient.invalidateQueries(key)
    setState({ ...idle, data })
    latest.current.onSuccess?.(data)
    return data
  }, [])

  const mutate = useCallback(
    (variables: V): void => void mutateAsync(variables).catch(() => {}), // shown through `error`
    [mutateAsync],
  )
  const reset = useCallback(() => setState(idle), [])
  return { ...state, mutate, mutateAsync, reset }
}
