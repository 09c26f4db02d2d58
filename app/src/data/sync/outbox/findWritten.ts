import { entityKey } from '../entityKey'
import { fetchHashesAfter } from '../rows/compareWithServer'
import type { OpAnswer, SyncServer } from '../syncServer'
import type { SentOp } from './prepareOps'

/**
 * Finds out what became of changes whose answer is lost, from a server that only lets read: it has those of which a row
 * after that number has the hash.
 */
export async function findWritten(
  server: Pick<SyncServer, 'fetchHashes'>,
  after: number,
  sent: readonly SentOp[],
): Promise<OpAnswer[]> {
  const rows = await fetchHashesAfter(server, after)
  return sent.flatMap(({ op: { type, entity_id, hash } }) => {
    const row = rows.get(entityKey(type, entity_id))
    return row?.hash === hash ? [{ type, entity_id, rev: row.rev }] : []
  })
}
