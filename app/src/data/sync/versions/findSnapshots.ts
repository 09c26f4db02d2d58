import { isRecord } from '@/shared/utils/plain'
import type { ProjectSnapshot } from '@/types'
import type { SyncPorts } from '../syncPorts'
import type { SyncRow } from '../syncServer'
import { namedVersionRows, splitProjectVersions } from './projectVersionRows'

/** Finds the snapshots of received projects by the ids of their rows: on this device, or else on the server. */
export async function findSnapshots(
  { state, server }: Pick<SyncPorts, 'state' | 'server'>,
  rows: readonly SyncRow[],
): Promise<ReadonlyMap<string, ProjectSnapshot>> {
  const snapshots = new Map<string, ProjectSnapshot>()
  const received = rows.filter(({ type }) => type === 'projects')
  for (const { entity_id } of received) {
    const mine = state.read('projects', entity_id)
    if (!mine) continue
    for (const { id, snapshot } of (await splitProjectVersions(mine)).versionRows) snapshots.set(id, snapshot)
  }
  const missing = received.flatMap(({ data }) => namedVersionRows(data)).filter((id) => !snapshots.has(id))
  for (const row of missing.length ? await server.fetchVersions(missing) : []) {
    if (isRecord(row) && isRecord(row.snapshot)) snapshots.set(row.id, row.snapshot)
  }
  return snapshots
}
