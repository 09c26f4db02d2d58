import type { Project } from '@/types'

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

/** Puts back just the top-level fields in which `from` and `to` differ; later changes elsewhere stay. */
export function applyChange(current: Project, from: Project, to: Project): Project {
  const next: Record<string, unknown> = { ...current }
  for (const field of new Set([...Object.keys(from), ...Object.keys(to)])) {
    if (from[field] === to[field]) continue
    if (Object.hasOwn(to, field)) next[field] = to[field]
    else delete next[field]
  }
  return next as Project
}
