import { addressOfUpload } from '@/core/documents/addressOfUpload'
import { toPendingUploadRef } from '@/data/sync'
import { listSideEffects } from '@/data/sync/side-effects/queue'
import type { StorageUploadPayload } from '@/data/sync/side-effects/uploadToBucket'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'

/** Counts the files that wait in the queue of this device, such as documents: the cloud isn't green before they are sent. */
export function countUploads(uid: string) {
  let unsent = 0
  /** Files that were given up, by the addresses that their records have meanwhile. */
  let refused: readonly string[] = []
  let onUnsent = () => {}

  async function count() {
    const uploads = await listSideEffects('storage-upload')
    // A file that has an address is in the cloud already: only its record has yet to follow.
    const open = uploads.filter((upload) => !upload.resolvedUrl && (!upload.uid || upload.uid === uid))
    const givenUp = open.filter(({ setAside }) => setAside)
    const waiting = open.length - givenUp.length
    if (waiting === unsent && givenUp.length === refused.length) return
    unsent = waiting
    refused = givenUp.map(({ payload }) => toPendingUploadRef((payload as StorageUploadPayload).blobKey))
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
    /** Without those that nobody misses any more, as their records have gone or have other files. */
    listRefused: () => refused.filter(addressOfUpload),
    onUnsent(listener: () => void) {
      onUnsent = listener
    },
    stop() {
      for (const stop of stops) stop()
    },
  }
}
