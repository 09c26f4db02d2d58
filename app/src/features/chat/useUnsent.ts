import { useEffect, useState } from 'react'
import type { UnsentChangeRequest } from '@/data/collab/changeRequests'
import type { UnsentMessage } from '@/data/collab/chat/chatMessages'
import type { UnsentComment } from '@/data/collab/comments/comments'
import { listSideEffects } from '@/data/sync/side-effects/queue'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'

/** What members of a project write to each other, as it waits for a network. */
interface Payloads {
  'chat-message': UnsentMessage
  'project-comment': UnsentComment
  'change-request': UnsentChangeRequest
}

/** What waits for a network in a project. `onSent` hears that some of it has left. */
export function useUnsent<Kind extends keyof Payloads>(
  kind: Kind,
  projectId: string,
  onSent: () => void,
): readonly Payloads[Kind][] {
  const [unsent, setUnsent] = useState<readonly Payloads[Kind][]>([])
  useEffect(() => {
    let count = 0
    const look = async () => {
      const waiting = (await listSideEffects(kind))
        .map(({ payload }) => payload as Payloads[Kind])
        .filter((message) => message.projectId === projectId)
      if (waiting.length < count) onSent()
      count = waiting.length
      setUnsent(waiting)
    }
    const lookSoon = () =>
      void look().catch((error: unknown) =>
        reportWarn({ message: 'What waits for a network could not be read', error, source: 'useUnsent' }),
      )
    lookSoon()
    const stops = (['sync:side-effects-queued', 'sync:side-effects-drain'] as const).map((event) =>
      eventBus.subscribe(event, lookSoon),
    )
    return () => {
      for (const stop of stops) stop()
    }
  }, [kind, projectId, onSent])
  return unsent
}
