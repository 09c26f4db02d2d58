import { marksOf } from '../marksOf'
import type { SyncPorts } from '../syncPorts'
import type { RowHash } from '../syncServer'

const rowsAtOnce = 1000

/**
 * Passes over rows that this device wrote itself: their hashes tell, so that their content need not travel. Answers up
 * to which number everything is known, and whether more may follow.
 */
export async function passOwnRows(
  { state, server }: Pick<SyncPorts, 'state' | 'server'>,
  after: number,
): Promise<{ seen: number; hasMore: boolean }> {
  const isKnown = ({ type, entity_id, rev, hash }: RowHash) => {
    const { version } = marksOf(state, type, entity_id)
    return version?.rev === rev && version.hash === hash
  }
  for (let seen = after; ; ) {
    const rows = await server.fetchHashes(seen, rowsAtOnce)
    const next = rows.findIndex((row) => !isKnown(row))
    const last = next < 0 ? rows.at(-1) : rows[next - 1]
    seen = last?.rev ?? seen
    if (next >= 0 || rows.length < rowsAtOnce) return { seen, hasMore: next >= 0 }
  }
}
