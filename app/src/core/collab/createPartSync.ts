import type { Change } from '@/data/changes'
import { deletedHere } from '@/data/records/syncMarks'
import { entityKey, findKind } from '@/data/sync'
import { createSyncEngine } from '@/data/sync/createSyncEngine'
import { findDifferences } from '@/data/sync/findDifferences'
import type { Outbox, OutboxItem } from '@/data/sync/outbox/outbox'
import { prepareOps } from '@/data/sync/outbox/prepareOps'
import { createEditClock } from '@/data/sync/rows/editClock'
import type { SyncNotes, SyncPorts, SyncVault } from '@/data/sync/syncPorts'
import { partsOfProject } from './partViews'

interface PartSyncPorts
  extends Pick<
    SyncPorts,
    'deviceId' | 'server' | 'state' | 'baselines' | 'notes' | 'clock' | 'mayLeaveDevice'
  > {
  projectId: string
  ownerUid: string
  mayEdit: () => boolean
  onConflict: SyncPorts['onConflict']
}

/** What several people read can't be encrypted for one of them. */
export const openVault: SyncVault = {
  refresh: async () => {},
  getForm: () => '',
  seal: async (record) => ({ text: JSON.stringify(record), form: '' }),
  open: async (value) => ({ value, form: '' }),
}

/** A start compares all records anyway, so what waits need not outlive the page. */
function createShortOutbox(mayEdit: () => boolean): Outbox {
  let items: OutboxItem[] = []
  let last = 0
  const isSame = (one: OutboxItem) => (other: OutboxItem) =>
    one.type === other.type && one.entityId === other.entityId
  return {
    async add(added) {
      if (!mayEdit()) return
      for (const item of added)
        items = [...items.filter((other) => !isSame(item)(other)), { ...item, id: ++last }]
    },
    count: async () => items.length,
    getAll: async () => items,
    getNext: async (after, limit) => items.filter(({ id = 0 }) => id > after).slice(0, limit),
    async remove(removed) {
      const ids = new Set(removed.map(({ id }) => id))
      items = items.filter(({ id }) => !ids.has(id))
    },
    async setAside(type, entityId) {
      items = items.filter((item) => item.type !== type || item.entityId !== entityId)
    },
    async clear() {
      items = []
    },
  }
}

const notesOf = (notes: SyncNotes, projectId: string): SyncNotes => ({
  read: (name) => notes.read(`shared/${projectId}/${name}`),
  write: (name, value) => notes.write(`shared/${projectId}/${name}`, value),
})

/** Forgets what was synced of a project, so that whoever joins it again begins anew. */
export async function forgetPartSync(notes: SyncNotes, projectId: string): Promise<void> {
  const own = notesOf(notes, projectId)
  for (const name of ['seen', 'batch', 'comparedAt', 'last_synced_uid', 'turn'])
    await own.write(name, undefined)
}

/**
 * Keeps the records beside somebody else's project in step, such as its shots. They stay rows of its owner, and the same
 * engine that syncs people's own records brings them here.
 */
export function createPartSync({ projectId, ownerUid, mayEdit, state, notes, ...ports }: PartSyncPorts) {
  const parts = partsOfProject(state, projectId)
  const isElsewhere = (type: string) => type === 'projects'
  const engine = createSyncEngine({
    ...ports,
    state: parts,
    notes: notesOf(notes, projectId),
    outbox: createShortOutbox(mayEdit),
    vault: openVault,
    isElsewhere,
    catchUp: async () => {}, // whoever starts this has caught up before
    report: () => {},
  })
  /** Compares what is here with what the server had last, and asks nobody. */
  async function findUnsent(): Promise<OutboxItem[]> {
    const changed = await findDifferences({ state: parts, clock: ports.clock, isElsewhere })
    const edits = createEditClock(ports)
    const waiting = await prepareOps({ ...ports, state: parts, vault: openVault, edits }, changed)
    return changed.filter((_, index) => waiting[index])
  }

  return {
    start: () => engine.init(ownerUid),
    stop: engine.stop,
    enqueueChange: engine.enqueueChange,
    hasUnsent: async () => (await findUnsent()).length > 0,
    /** Takes edits back that can't be sent any more. A record that is missing without a mark is fetched by the next start. */
    async dropUnsent(): Promise<void> {
      const unsent = await findUnsent()
      if (!unsent.length) return
      await engine.stop()
      state.commit(
        unsent.flatMap(({ type, entityId }): Change[] => {
          const key = findKind(type)?.key ?? type
          const mark = entityKey(type, entityId)
          return [
            { key, id: entityId, before: state.read(key, entityId) },
            { key: deletedHere.key, id: mark, before: state.read(deletedHere.key, mark) },
          ].filter(({ before }) => before)
        }),
      )
      await state.saved()
      await engine.init(ownerUid)
    },
    onNews: () => void engine.processOutbox().catch(() => {}), // the engine tries again by itself
  }
}
