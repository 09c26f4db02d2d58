import { listSideEffects } from '@/data/sync/side-effects/queue'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'

/** Counts the files that wait in the queue of this device, such as documents: the cloud isn't green before they are sent. */
export function countUploads(uid: string) {
  let unsent = 0
  let onUnsent = () => {}

  async function count() {
    const uploads = await listSideEffects('storage-upload')
    // A file that has an address is in the cloud already: only its record has yet to follow.
    const waiting = uploads.filter(
      (upload) => !upload.resolvedUrl && !upload.setAside && (!upload.uid || upload.uid === uid),
    )
    if (waiting.length === unsent) return
    unsent = waiting.length
    onUnsent()
  }
  const look = () =>
    void count().catch((error: unknown) =>
      reportWarn({ message: 'The queue of uploads could not be read', error, source: 'countUploads' }),
    )

  look()
  const stops = (['sync:side-effects-queued', 'sync:side-effects-drain'] as const).map((event) =>
    eventBus.subscribe(event, look),
  )
  return {
    countUnsent: () => unsent,
    onUnsent(listener: () => void) {
      onUnsent = listener
    },
    stop() {
      for (const stop of stops) stop()
    },
  }
}
