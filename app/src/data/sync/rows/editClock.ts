import { editTime, type SyncedKind } from '../syncedKinds'
import type { SyncPorts } from '../syncPorts'

export type EditClock = ReturnType<typeof createEditClock>

/** Says by the server's clock when a record was edited: the clock of a device may be days off. */
export function createEditClock({ clock, server }: Pick<SyncPorts, 'clock' | 'server'>) {
  /** How many milliseconds the clock of this device runs ahead. */
  let ahead = 0
  return {
    async adjust(): Promise<void> {
      const askedAt = clock.now()
      const time = await server.readTime()
      ahead = (askedAt + clock.now()) / 2 - time
    },
    /**
     * When the record was edited; null where it doesn't say. Nobody edits in the future: then the clock was set since.
     */
    timeOf(kind: SyncedKind, record: object): number | null {
      const time = editTime(kind, record)
      return time ? Math.min(time, clock.now()) - ahead : null
    },
  }
}
