import { entityKey } from '../entityKey'
import type { SyncOp } from '../syncServer'
import type { OutboxItem } from './outbox'
import { type PreparedOp, prepareOps } from './prepareOps'

const groupSize = 5
/** Enough for one request: whatever is written and sent at one go holds up the page for as long. */
const enoughCharacters = 300_000
const mostCharacters = 1_000_000

/**
 * Prepares as many records as fit into one request, `limit` at most and a few at a time: people go on working meanwhile.
 * `isLater` says which can wait; their names are added to `later`.
 */
export async function prepareBatch(
  ports: Parameters<typeof prepareOps>[0],
  items: readonly OutboxItem[],
  limit: number,
  isLater: (op: SyncOp) => boolean,
  later: Set<string>,
) {
  const settled: OutboxItem[] = []
  const prepared: PreparedOp[] = []
  let characters = 0
  // Items with nothing left to send take no room: behind each batch stand those of the one before.
  for (let start = 0; start < items.length && prepared.length < limit && characters < enoughCharacters; ) {
    const group = items.slice(start, start + Math.min(groupSize, limit - prepared.length))
    start += group.length
    for (const [index, op] of (await prepareOps(ports, group)).entries()) {
      if (!op) settled.push(group[index] as OutboxItem)
      else if (isLater(op.op)) later.add(entityKey(op.op.type, op.op.entity_id))
      else {
        characters += JSON.stringify(op.op).length
        if (!prepared.length || characters <= mostCharacters) prepared.push(op)
      }
    }
  }
  return { settled, prepared }
}
