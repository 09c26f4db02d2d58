import { useEffect, useState } from 'react'
import { eventBus } from '@/shared/services/eventBus'

/** How many changes the backend has refused. */
export function useDeadletterCount(): number {
  const [count, setCount] = useState(0)
  useEffect(() => {
    let isGone = false
    async function read() {
      const { outboxDeadletter } = await import('@/data/sync/outbox/outboxDeadletter')
      const next = await outboxDeadletter.count()
      if (!isGone) setCount(next)
    }
    const look = () => void read().catch(() => setCount(0)) // nothing can be reviewed then either
    look()
    const stops = [
      eventBus.subscribe('sync:deadletter-added', look),
      eventBus.subscribe('sync:deadletter-changed', look),
    ]
    return () => {
      isGone = true
      for (const stop of stops) stop()
    }
  }, [])
  return count
}
