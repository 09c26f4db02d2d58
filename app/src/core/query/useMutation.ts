import { useMutation as useCachedMutation } from '@tanstack/react-query'
import { reportError } from '@/shared/services/logger'
import { cache, type QueryKey, queryClient, textOf } from './queryClient'

export interface MutationOptions<T, V> {
  mutationFn: (variables: V) => Promise<T> | T
  onSuccess?: (data: T) => void
  onError?: (error: unknown) => void
  /** Puts the expected result into the cache; `snapshots` holds what was there, by the JSON text of the key. */
  onOptimisticUpdate?: (variables: V, snapshots: Record<string, unknown>) => void
  /** Keys that the change makes stale, and that go back to their old data when it fails. */
  invalidateQueries?: readonly QueryKey[]
}

/** Changes something on the server, and renews the answers that it makes stale. */
export function useMutation<T, V = void>({
  mutationFn,
  onSuccess,
  onError,
  onOptimisticUpdate,
  invalidateQueries: keys = [],
}: MutationOptions<T, V>) {
  const mutation = useCachedMutation<T, unknown, V>(
    {
      async mutationFn(variables) {
        const snapshots: Record<string, unknown> = {}
        if (onOptimisticUpdate) {
          for (const key of keys) snapshots[textOf(key)] = queryClient.getQueryData(key)
          try {
            onOptimisticUpdate(variables, snapshots)
          } catch (error) {
            reportError({ message: 'Optimistic update failed', error, context: 'useMutation' })
          }
        }
        try {
          return await mutationFn(variables)
        } catch (error) {
          if (onOptimisticUpdate) {
            for (const key of keys) queryClient.setQueryData(key, snapshots[textOf(key)])
          }
          throw error
        }
      },
      onSuccess(data) {
        for (const key of keys) queryClient.invalidateQueries(key)
        try {
          onSuccess?.(data)
        } catch (error) {
          // The change has happened: shown as a failure, people would make it twice.
          reportError({ message: 'A step after a change failed', error, context: 'useMutation' })
        }
      },
      onError: (error) => onError?.(error),
    },
    cache,
  )
  const { mutate, mutateAsync, reset, isPending: isLoading, variables, isError, error, data } = mutation
  /** What the server is asked about now: lists show in which row that is. */
  const running = isLoading ? variables : undefined
  return { mutate, mutateAsync, reset, isLoading, running, isError, error, data }
}
