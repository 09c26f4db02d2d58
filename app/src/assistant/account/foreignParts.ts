import type { SupabaseClient } from '@supabase/supabase-js'
import { openVault } from '@/core/collab'
import type { Change, Changes } from '@/data/changes'
import { projectOfPart } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { type SharedProject, sharedProjects } from '@/data/records/sharedProjects'
import { createBackendSyncServer } from '@/data/sync/rows/backendSyncServer'
import type { SyncOp } from '@/data/sync/syncServer'
import { generateId } from '@/shared/utils/generateId'
import { createAccountRows } from './accountRows'
import type { MemoryState } from './memoryState'

/** What the server is to write of somebody else's rows. */
interface ForeignBatch {
  owner: string
  batch_id: string
  ops: SyncOp[]
}

interface ForeignPartsPorts {
  client: SupabaseClient
  uid: string
  state: MemoryState
}

const projectOf = ({ key, before, after }: Change) => projectOfPart(recordKinds.get(key), after ?? before)

/** What stands beside projects of others, such as their shots: rows of the owner, which all members write. */
export function createForeignParts({ client, uid, state }: ForeignPartsPorts) {
  const known = new Map<string, { ownerUid: string; rows: ReturnType<typeof createAccountRows> }>()

  function follow({ id, ownerUid }: SharedProject) {
    const server = createBackendSyncServer(client, ownerUid, id)
    const isShared = () => true
    const rows = createAccountRows({ server, state, vault: openVault, isShared, onMoved: () => {} })
    known.set(id, { ownerUid, rows })
  }

  return {
    isForeign: (change: Change): boolean => known.has(projectOf(change) ?? ''),
    async fetchNews(): Promise<void> {
      const all = state.readAll(sharedProjects.key) as readonly SharedProject[]
      for (const shared of all) if (shared.ownerUid !== uid && !known.has(shared.id)) follow(shared)
      await Promise.all([...known.values()].map(({ rows }) => rows.fetchNews()))
    },
    async prepare(changes: Changes, memory: MemoryState['memory']): Promise<ForeignBatch[]> {
      const batches: ForeignBatch[] = []
      for (const [id, { ownerUid: owner, rows }] of known) {
        const ofProject = changes.filter((change) => projectOf(change) === id)
        const ops = ofProject.length ? await rows.prepare(ofProject, memory) : []
        if (ops.length) batches.push({ owner, batch_id: generateId(), ops })
      }
      return batches
    },
  }
}
