import { useEffect, useState } from 'react'
import type { UnsentMessage } from '@/data/collab/chat/chatMessages'
import { listSideEffects } from '@/data/sync/side-effects/queue'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'

/** Messages that wait for a network. `onSent` hears that some have left. */
export function useUnsent(projectId: string, onSent: () => void): readonly UnsentMessage[] {
  const [unsent, setUnsent] = useState<readonly UnsentMessage[]>([])
  useEffect(() => {
    let count = 0
    const look = async () => {
      const waiting = (await listSideEffects('chat-message'))
        .map(({ payload }) => payload as UnsentMessage)
        .filter((message) => message.projectId === projectId)
      if (waiting.length < count) onSent()
      count = waiting.length
      setUnsent(waiting)
    }
    const lookSoon = () =>
      void look().catch((error: unknown) =>
        reportWarn({ message: 'Unsent messages could not be read', error, source: 'useUnsent' }),
      )
    lookSoon()
    const stops = (['sync:side-effects-queued', 'sync:side-effects-drain'] as const).map((event) =>
      eventBus.subscribe(event, lookSoon),
    )
    return () => {
      for (const stop of stops) stop()
    }
  }, [projectId, onSent])
  return unsent
}
