import { applyStateChanges, compareStates, isRecordList } from '@/data/persistence'
import { isRecord } from '@/shared/utils/plain'
import type { EntityRecord, OpenRecord, Project } from '@/types'

export interface HistoryEntry {
  projectId: string
  description: string
  before: Project
  after: Project
}

export interface History {
  projectId: string | null
  past: HistoryEntry[]
  future: HistoryEntry[]
  /** Edits with the same key within a second are one entry: typing in one field. */
  lastKey: string | null
  lastTime: number
}

const depth = 50
const typingPause = 1000

export const emptyHistory = (projectId: string | null = null): History => ({
  projectId,
  past: [],
  future: [],
  lastKey: null,
  lastTime: 0,
})

/** Only the open project has a history; an edit of another one starts anew. */
export function record(history: History, entry: HistoryEntry, key: string | null, now: number): History {
  const base = history.projectId === entry.projectId ? history : emptyHistory(entry.projectId)
  const last = base.past.at(-1)
  const continues = key !== null && last && key === base.lastKey && now - base.lastTime < typingPause
  const past = continues
    ? [...base.past.slice(0, -1), { ...entry, before: last.before }]
    : [...base.past, entry].slice(-depth)
  return { projectId: entry.projectId, past, future: [], lastKey: key, lastTime: now }
}

/** What differs between `from` and `to` moves to `current`; what others changed there since stays. */
export function applyChange<T extends OpenRecord>(current: T, from: OpenRecord, to: OpenRecord): T {
  const next: OpenRecord = { ...current }
  for (const field of new Set([...Object.keys(from), ...Object.keys(to)])) {
    if (from[field] === to[field]) continue
    if (Object.hasOwn(to, field)) next[field] = changeValue(next[field], from[field], to[field])
    else delete next[field]
  }
  return next as T
}

function changeValue(current: unknown, from: unknown, to: unknown): unknown {
  if (current === from) return to
  if (isRecord(current) && isRecord(from) && isRecord(to)) return applyChange(current, from, to)
  return [current, from, to].every(isRecordList)
    ? changeList(current as EntityRecord[], from as EntityRecord[], to as EntityRecord[])
    : to
}

function changeList(current: EntityRecord[], from: EntityRecord[], to: EntityRecord[]): unknown {
  const changes = compareStates({ list: from }, { list: to }).flatMap((change) => {
    if (change.kind !== 'record' || !change.value) return change
    const before = from.find(({ id }) => id === change.id)
    if (!before) return change
    const now = current.find(({ id }) => id === change.id)
    return now ? { ...change, value: applyChange(now, before, change.value) } : [] // others have removed it
  })
  return applyStateChanges({ list: current }, changes).list
}
