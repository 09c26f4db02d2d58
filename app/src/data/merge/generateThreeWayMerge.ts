import { type Collision, mergeVersions } from '@/data/changes'
import { isRecord } from '@/shared/utils/plain'
import { rowsById } from '@/shared/utils/rows'
import { projects } from '../records/projects'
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
  const places = refused.length ? [describeIn(merged), describeIn(mine as object)] : []
  const conflicts = refused.map((collision) => toConflict(collision, places))
  return { merged, hasConflicts: conflicts.length > 0, conflicts }
}

function toConflict({ path, was, wanted, current }: Collision, places: readonly Describe[]): MergeConflict {
  const found = places.map((describe) => describe(path)).find(Boolean)
  const place = found ?? { path: path.join('.'), kind: 'other' as const, id: null }
  return { ...place, keys: path, base: was, local: wanted, remote: current }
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

/** How one gets to a row from the top of its record. */
interface Way {
  /** Such as `categories[id:c1].items[id:i7]`. */
  path: string
  /** The field whose list holds the row. */
  list: string
}

/** The ways to all rows, by their ids; of those with one id the first counts. */
function indexWays(record: object): Map<string, Way> {
  const ways = new Map<string, Way>()
  const look = (part: unknown, path: string, list: string) => {
    const rows = rowsById(part)
    if (rows) {
      for (const [id, row] of rows) {
        const way = { path: `${path}[id:${id}]`, list }
        if (!ways.has(id)) ways.set(id, way)
        look(row, way.path, list)
      }
    } else if (isRecord(part)) {
      for (const [field, inside] of Object.entries(part))
        look(inside, path ? `${path}.${field}` : field, field)
    }
  }
  look(record, '', '')
  return ways
}

type Describe = (path: readonly string[]) => Pick<MergeConflict, 'path' | 'kind' | 'id'> | null

/** Answers how to describe places by the row that a path leads through last. */
function describeIn(record: object): Describe {
  const ways = indexWays(record)
  return (path) => {
    const index = path.findLastIndex((key) => ways.has(key))
    const id = path[index] ?? ''
    const way = ways.get(id)
    return way
      ? { path: [way.path, ...path.slice(index + 1)].join('.'), kind: kinds[way.list] ?? 'other', id }
      : null
  }
}
