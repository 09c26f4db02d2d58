import { entityKey, nameOfEntity } from '../entityKey'
import { isLocked, readSealedRows } from '../rows/openRows'
import { findKind } from '../syncedKinds'
import type { SyncActivity, SyncPorts } from '../syncPorts'

/**
 * Counts what is still to be sent, and apart from that what can't travel now, however long one waits: `held` are
 * records that this version of the application can't read.
 */
export async function countWaiting(
  ports: Pick<SyncPorts, 'state' | 'vault' | 'outbox'>,
  held: Pick<ReadonlySet<string>, 'has' | 'size' | 'keys'>,
): Promise<Pick<SyncActivity, 'waiting' | 'locked' | 'unreadable'>> {
  const { vault, outbox } = ports
  const sealed = readSealedRows(ports).map((row) => entityKey(row.type, row.entity_id))
  const isFree = vault.getForm() !== null && !sealed.length && !held.size
  const items = isFree ? [] : await outbox.getAll()
  const nameOf = ({ type, entityId }: (typeof items)[number]) => entityKey(type, entityId)
  const lockedItems = items.filter((item) => isLocked(ports, item))
  const stuck = new Set([...lockedItems, ...items.filter((item) => held.has(nameOf(item)))])
  return {
    waiting: (await outbox.count()) - stuck.size,
    locked: new Set([...sealed, ...lockedItems.map(nameOf)]).size,
    unreadable: [...held.keys()].filter((key) => findKind(nameOfEntity(key)[0])).length,
  }
}
