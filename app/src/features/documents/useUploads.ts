import { useEffect, useState } from 'react'
import { listSideEffects } from '@/data/sync/side-effects/queue'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'

export type UploadState = 'syncing' | 'error'

/** What this device still has to send, by the token that its record holds: other devices can't know. */
export function useUploads(): ReadonlyMap<string, UploadState> {
  const [uploads, setUploads] = useState<ReadonlyMap<string, UploadState>>(new Map())
  useEffect(() => {
    let isGone = false
    const read = () =>
      void listSideEffects('storage-upload').then(
        (effects) => {
          if (isGone) return
          setUploads(
            new Map(
              effects.map(({ clientToken, setAside }) => [clientToken, setAside ? 'error' : 'syncing']),
            ),
          )
        },
        (error: unknown) =>
          reportWarn({ message: 'The queue of uploads could not be read', error, source: 'useUploads' }),
      )
    read()
    const stops = (['sync:side-effects-queued', 'sync:side-effects-drain'] as const).map((event) =>
      eventBus.subscribe(event, read),
    )
    return () => {
      isGone = true
      for (const stop of stops) stop()
    }
  }, [])
  return uploads
}
