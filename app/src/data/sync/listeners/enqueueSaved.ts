import type { StateChange } from '@/data/persistence'
import { syncedKinds } from '../syncedKinds'

interface Queue {
  enqueueChange(type: string, id: string, isDelete?: boolean): Promise<void>
}

/** Queues what other tabs have saved: only one tab of a browser syncs. */
export function enqueueSaved(queue: Queue, saved: readonly StateChange[]): void {
  for (const change of saved) {
    const kind = syncedKinds().find(({ key }) => key === change.key)
    if (!kind || change.kind === 'order') continue
    const id = change.kind === 'record' ? change.id : kind.shape
    // What can't be queued is found by the comparison at the next start.
    queue.enqueueChange(kind.syncsAs, id, !change.value).catch(() => {})
  }
}
