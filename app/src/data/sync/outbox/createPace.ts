import { entityKey } from '../entityKey'
import type { SyncPorts } from '../syncPorts'
import type { SyncOp } from '../syncServer'

/** Pause between two sendings of a record. Others receive it whole, so not every letter that is typed may travel. */
const repeatMs = 5000
/** Pause where colleagues watch, as with a shot of a shared project. */
const sharedRepeatMs = 800

export function createPace({ clock, isElsewhere }: Pick<SyncPorts, 'clock' | 'isElsewhere'>) {
  const sentAt = new Map<string, number>()
  return {
    noteSent(ops: readonly SyncOp[]) {
      for (const { type, entity_id } of ops) sentAt.set(entityKey(type, entity_id), clock.now())
    },
    /** How many milliseconds a change waits until its record may travel again. */
    waitFor({ type, entity_id, op, project_id }: SyncOp): number {
      const isWatched = !!project_id && isElsewhere?.('projects', project_id)
      const pause = isWatched ? sharedRepeatMs : repeatMs
      const wait = (sentAt.get(entityKey(type, entity_id)) ?? 0) + pause - clock.now()
      return op === 'delete' || wait > pause ? 0 : Math.max(0, wait)
    },
  }
}
