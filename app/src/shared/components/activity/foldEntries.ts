import type { ActivityRow } from '@/data/collab/activity/activityLogService'

interface Folded {
  /** The names of all rows that came or went with this one, in their order. */
  names: readonly string[]
}

export type FeedLine = ActivityRow & Folded

const oneGoMs = 60_000
const folded = new Set(['item_add', 'item_delete'])

/** A camera brings its batteries, plates and cables: that is one line, not twenty. */
export function foldEntries<Row extends ActivityRow>(entries: readonly Row[]): (Row & Folded)[] {
  const lines: (Row & Folded)[] = []
  for (const entry of entries) {
    const { action, actor_uid, details, created_at, target_label } = entry
    const last = lines.at(-1)
    const isSame =
      last &&
      folded.has(action) &&
      last.action === action &&
      last.actor_uid === actor_uid &&
      last.project_id === entry.project_id &&
      last.details?.categoryId === details?.categoryId &&
      Date.parse(last.created_at) - Date.parse(created_at) < oneGoMs
    const name = target_label ?? ''
    if (isSame) lines[lines.length - 1] = { ...last, names: [name, ...last.names] }
    else lines.push({ ...entry, names: [name] })
  }
  return lines
}
