import { eventBus } from '@/shared/services/eventBus'
import { entityKey } from '../entityKey'
import type { DeadLetter } from '../syncDatabase'
import { syncDb } from '../syncDb'
import { syncEngine } from '../syncEngine'

async function remove({ type, entityId }: DeadLetter): Promise<void> {
  await (await syncDb.open()).delete('deadLetters', entityKey(type, entityId))
  eventBus.publish('sync:deadletter-changed')
}

/** Changes that the backend refuses. The records of this device stay as they are. */
export const outboxDeadletter = {
  count: async (): Promise<number> => (await syncDb.open()).count('deadLetters'),
  getAll: async (): Promise<DeadLetter[]> => (await syncDb.open()).getAll('deadLetters'),
  /** Sends the record as it is by now. */
  async retry(letter: DeadLetter): Promise<void> {
    await syncEngine.enqueueChange(letter.type, letter.entityId, null, letter.operation === 'delete')
    await remove(letter)
  },
  discard: remove,
  async pruneOlderThan(ageMs: number): Promise<void> {
    const database = await syncDb.open()
    for (const letter of await database.getAll('deadLetters'))
      if (letter.deadAt < Date.now() - ageMs) await remove(letter)
  },
}
