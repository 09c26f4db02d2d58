import type { Change, Changes } from '@/data/changes'
import { recordKinds } from '@/data/records'
import { sharedProjectPlaces } from '@/data/records/sharedProjects'
import { entityKey, findKind } from '@/data/sync'
import type { SyncBaseline } from '@/data/sync/conflicts/baselineStorage'
import { marksOf } from '@/data/sync/marksOf'
import { prepareOps } from '@/data/sync/outbox/prepareOps'
import { pageClock } from '@/data/sync/pageClock'
import { readData } from '@/data/sync/readData'
import { createEditClock } from '@/data/sync/rows/editClock'
import { holdsSecrets, openRecord, readableOf } from '@/data/sync/rows/secrets'
import { findFault } from '@/data/sync/rows/takeRows'
import type { SyncPorts, SyncVault } from '@/data/sync/syncPorts'
import type { SyncOp, SyncRow, SyncServer } from '@/data/sync/syncServer'
import { createMemoryState, type MemoryState } from './memoryState'
import { ToolError } from './ToolError'

const rowsAtOnce = 1000

interface AccountRowsPorts {
  server: SyncServer
  state: MemoryState
  vault: SyncVault
  /** Whether a project is shared: its members have another copy, and this one is old. */
  isShared: (projectId: string) => boolean
  /** Called for shared projects that another device has put elsewhere. */
  onMoved: (projectId: string) => void
}

/** The versions of the server's rows, on which changes build. */
function createBaselines(): SyncPorts['baselines'] {
  const stored = new Map<string, SyncBaseline>()
  return {
    async saveBaselines(baselines) {
      for (const baseline of baselines) stored.set(entityKey(baseline.type, baseline.entityId), baseline)
    },
    loadBaselines: async (keys) => keys.map(([type, id]) => stored.get(entityKey(type, id))),
  }
}

/** Records as the rows of one account: those that a person keeps for themselves, or that stand beside a shared project. */
export function createAccountRows({ server, state, vault, isShared, onMoved }: AccountRowsPorts) {
  const baselines = createBaselines()
  const edits = createEditClock({ clock: pageClock, server })
  /** Ids of records that only the person's own password opens, by their kind. */
  const locked = new Map<string, Set<string>>()
  let seen = 0

  function noteLock(key: string, id: string, isLocked: boolean) {
    const ids = locked.get(key) ?? new Set()
    if (isLocked) ids.add(id)
    else ids.delete(id)
    if (ids.size) locked.set(key, ids)
    else locked.delete(key)
  }

  async function take(row: SyncRow): Promise<Change[]> {
    const { type, entity_id: id, rev, hash, schema_version: schemaVersion } = row
    const kind = findKind(type)
    if (!kind) return []
    const opened = row.deleted ? { value: null } : await openRecord(vault, row.data)
    noteLock(kind.key, id, !opened)
    const before = state.read(kind.key, id)
    const data = opened ? opened.value : readableOf(row.data)
    // It could be read until the person chose a password of their own: it isn't remembered, either.
    if (!opened && !data) return [{ key: kind.key, id, before }]
    // Encrypted rows are texts: only what they hold can be looked at.
    if (findFault({ ...row, data })) return []
    if (kind.key === sharedProjectPlaces.key && isShared(id)) onMoved(id)
    await baselines.saveBaselines([{ type, entityId: id, rev, hash, schemaVersion, data }])
    // Also of a deleted row: a record that comes back under its id builds on that.
    const marks = marksOf(state, type, id).update({ rev, hash, form: opened?.form }, false)
    if (kind.key === 'projects' && isShared(id)) return marks
    const after = readData(kind, data, schemaVersion)
    return [...marks, { key: kind.key, id, before, after }]
  }

  /** Takes in what devices have written since the last look. */
  async function fetchNews(): Promise<void> {
    for (let isMore = true; isMore; ) {
      const rows = await server.fetchRows(seen, rowsAtOnce)
      const changes: Change[] = []
      for (const row of rows) changes.push(...(await take(row)))
      state.commit(changes)
      seen = rows.at(-1)?.rev ?? seen
      isMore = rows.length === rowsAtOnce
    }
  }

  /** Answers what the server is to write of changes. */
  async function prepare(changes: Changes, memory: MemoryState['memory']): Promise<SyncOp[]> {
    const items = changes.flatMap(({ key, id, after }) => {
      const kind = recordKinds.get(key)
      const type = kind?.syncsAs
      if (!type) return []
      const isSecret = !!after && holdsSecrets({ ...kind, syncsAs: type }, after)
      if (locked.get(key)?.has(id) || (isSecret && !vault.getForm())) throw lockedError()
      const operation = after ? ('write' as const) : ('delete' as const)
      return [{ type, entityId: id, operation, timestamp: Date.now() }]
    })
    const after = createMemoryState(memory)
    const prepared = await prepareOps({ state: after, baselines, vault, clock: pageClock, edits }, items)
    const found = prepared.filter((one) => one !== null)
    await server.keepVersions(found.flatMap(({ versionRows }) => versionRows))
    return found.map(({ op }) => op)
  }

  return {
    fetchNews,
    prepare,
    lockedKinds: (): readonly string[] => [...locked.keys()],
    /** Whether the record is there, and only the person's own password opens it. */
    isLocked: ({ key, id }: Pick<Change, 'key' | 'id'>): boolean => !!locked.get(key)?.has(id),
  }
}

export const lockedError = () =>
  new ToolError(
    'ENCRYPTED',
    'The user protects these records with an encryption password, which only their own devices know.',
  )
