import { type Collision, mergeVersions } from '@/data/changes'
import { isRecord } from '@/shared/utils/plain'
import { isRow, rowsById } from '@/shared/utils/rows'
import { projects } from '../records/projects'
import { trailTo } from '../sync/conflicts/places'
import { recoverArrayItemIds } from './recoverArrayItemIds'

export type ConflictKind = 'category' | 'item' | 'crew' | 'other'

/** A value that was changed on both sides. */
export interface MergeConflict {
  /** The path of the value, as in `categories[id:c1].items[id:i7].quantity`. */
  path: string
  /** The path as fields and row ids. */
  keys: readonly string[]
  kind: ConflictKind
  /** The id of the row that holds the value. */
  id: string | null
  base: unknown
  local: unknown
  remote: unknown
}

export interface ThreeWayMerge<T> {
  /** Where both sides changed a value, the remote one stands. */
  merged: T
  hasConflicts: boolean
  conflicts: MergeConflict[]
}

const kinds: Readonly<Record<string, ConflictKind>> = { categories: 'category', items: 'item', crew: 'crew' }

/** Brings both sides of a project together. What only one side changed is taken without asking. */
export function generateThreeWayMerge<T extends object>(base: T, local: T, remote: T): ThreeWayMerge<T> {
  const [common, mine, theirs] = withIds([base, local, remote])
  const { record, refused } = mergeVersions(projects, { common, mine, theirs })
  const merged = (record ?? theirs) as T
  const conflicts = refused.map((collision) => toConflict(collision, merged, mine as object))
  return { merged, hasConflicts: conflicts.length > 0, conflicts }
}

/** Lists of older data match by their rows' places. */
function withIds(versions: readonly [object, object, object]): readonly object[] {
  const [base, local, remote] = versions.map((version) => ({ ...version }) as Record<string, unknown>)
  if (!base || !local || !remote) return versions
  for (const field of Object.keys({ ...base, ...local, ...remote })) {
    const found = recoverArrayItemIds(base[field], local[field], remote[field])
    if (!found) continue
    base[field] = found.base
    local[field] = found.local
    remote[field] = found.remote
  }
  return [base, local, remote]
}

function toConflict({ path, was, wanted, current }: Collision, merged: object, local: object): MergeConflict {
  const place = describePath(merged, path) ??
    describePath(local, path) ?? { path: path.join('.'), kind: 'other', id: null }
  return { ...place, keys: path, base: was, local: wanted, remote: current }
}

/** Finds the row that a path leads through last, and how one gets there. */
function describePath(
  record: object,
  path: readonly string[],
): Pick<MergeConflict, 'path' | 'kind' | 'id'> | null {
  const index = path.findLastIndex((key) => trailTo(record, key).length > 0)
  const id = path[index] ?? null
  const fields = path.slice(index + 1)
  if (!id) return { path: fields.join('.'), kind: 'other', id }
  const steps = stepsTo(record, id)
  if (!steps) return null
  const lists = steps.filter((step) => !step.startsWith('['))
  const text = [...steps, ...fields].join('.').replaceAll('.[', '[')
  return { path: text, kind: kinds[lists.at(-1) ?? ''] ?? 'other', id }
}

function stepsTo(part: unknown, id: string): string[] | null {
  const rows = rowsById(part)
  const entries: [string, unknown][] = rows
    ? [...rows].map(([key, row]) => [`[id:${key}]`, row])
    : isRecord(part)
      ? Object.entries(part)
      : []
  for (const [step, inside] of entries) {
    const steps = isRow(inside) && inside.id === id ? [] : stepsTo(inside, id)
    if (steps) return [step, ...steps]
  }
  return null
}
