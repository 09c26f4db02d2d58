import { useCallback, useEffect, useState } from 'react'
import type { SideEffect } from '@/data/sync/syncDatabase'
import { eventBus } from '@/shared/services/eventBus'

/** Calls back whenever the queue of side effects may have changed. */
export function watchSideEffects(onChange: () => void): () => void {
  const stops = [
    eventBus.subscribe('sync:side-effects-drain', onChange),
    eventBus.subscribe('sync:side-effects-queued', onChange),
  ]
  window.addEventListener('online', onChange)
  window.addEventListener('offline', onChange)
  return () => {
    for (const stop of stops) stop()
    window.removeEventListener('online', onChange)
    window.removeEventListener('offline', onChange)
  }
}

/** What still waits for the backend, of one kind, or whose payload holds the key, such as the id of a record. */
export function usePendingSideEffects(key: string | null | undefined) {
  const [pending, setPending] = useState<readonly SideEffect[]>([])
  const refresh = useCallback(async () => {
    if (!key) return setPending([])
    try {
      const { listSideEffects } = await import('@/data/sync/side-effects/queue')
      const all = await listSideEffects()
      setPending(all.filter(({ kind, payload }) => kind === key || holds(payload, key)))
    } catch {
      setPending([]) // a queue that can't be read shows nothing
    }
  }, [key])
  useEffect(() => {
    void refresh()
    return watchSideEffects(() => void refresh())
  }, [refresh])
  return { pending, refresh }
}

const holds = (value: unknown, key: string): boolean =>
  value === key ||
  (typeof value === 'object' && value !== null && Object.values(value).some((part) => holds(part, key)))
