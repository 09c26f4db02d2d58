import { eventBus } from '@/shared/services/eventBus'
import { entityKey } from '../entityKey'
import type { DeadLetter } from '../syncDatabase'
import { syncDb } from '../syncDb'
import { createOutbox } from './outbox'

async function remove({ type, entityId }: DeadLetter): Promise<void> {
  await (await syncDb.open()).delete('deadLetters', entityKey(type, entityId))
  eventBus.publish('sync:deadletter-changed')
}

/** Changes that the backend refuses. The records themselves stay on this device. */
export const outboxDeadletter = {
  count: async (): Promise<number> => (await syncDb.open()).count('deadLetters'),
  getAll: async (): Promise<DeadLetter[]> => (await syncDb.open()).getAll('deadLetters'),
  /** Queues the records again, to be sent as they are by now. With that they are no dead letters any more. */
  async retry(letters: readonly DeadLetter[]): Promise<void> {
    const timestamp = Date.now()
    const again = letters.map(({ type, entityId, operation }) => ({ type, entityId, operation, timestamp }))
    await createOutbox(syncDb).add(again)
    eventBus.publish('sync:requested')
  },
  discard: remove,
  async pruneOlderThan(ageMs: number): Promise<void> {
    const database = await syncDb.open()
    for (const letter of await database.getAll('deadLetters')) {
      if (letter.deadAt < Date.now() - ageMs) await remove(letter)
    }
  },
}
