import { findRow, mapFields } from '@/data/changes'
import { isRecord } from '@/shared/utils/plain'
import { isRow } from '@/shared/utils/rows'

/** The way from a record to one value in it, by fields and the ids of rows. */
export type PlacePath = readonly string[]

/**
 * The row that a path leads through last, wherever it stands by now, and the fields below it. What is kept by the id of a
 * row elsewhere, such as the days of each crew member, is a field like any other.
 */
export function splitPath(record: object, path: PlacePath): { row: object | undefined; fields: PlacePath } {
  let row: object | undefined
  let fields: PlacePath = path
  let part: unknown = record
  for (const [index, key] of path.entries()) {
    const holder = isRecord(part) ? part : null
    if (holder && Object.hasOwn(holder, key)) {
      part = holder[key]
      continue
    }
    // Others may have moved the row to another list.
    const found = findRow(part, key) ?? (holder ? undefined : findRow(record, key))
    if (!found && holder) break
    part = found
    if (!found) continue
    row = found
    fields = path.slice(index + 1)
  }
  return { row, fields }
}

function indexTrails(record: object): Map<string, readonly object[]> {
  const trails = new Map<string, readonly object[]>()
  const look = (part: unknown, above: readonly object[]) => {
    if (typeof part !== 'object' || part === null) return
    const trail = isRow(part) ? [...above, part] : above
    if (isRow(part) && !trails.has(part.id)) trails.set(part.id, trail)
    for (const inside of Object.values(part)) look(inside, trail)
  }
  look(record, [])
  return trails
}

/** Records never change in place, and thousands of questions may ask about one. */
const knownTrails = new WeakMap<object, Map<string, readonly object[]>>()

/** The rows in which a row stands, the outermost first, and the row itself. */
export function trailTo(record: object, id: string): readonly object[] {
  const trails = knownTrails.get(record) ?? indexTrails(record)
  knownTrails.set(record, trails)
  return trails.get(id) ?? []
}

export function readPlace(record: object, path: PlacePath): unknown {
  const { row, fields } = splitPath(record, path)
  return fields.reduce<unknown>((value, key) => (isRecord(value) ? value[key] : undefined), row ?? record)
}

/** Answers the record with another value in that place; `undefined` removes the field or the row. */
export function withPlace<T extends object>(record: T, path: PlacePath, value: unknown): T {
  const { row, fields } = splitPath(record, path)
  if (!row) return setField(record, fields, value) as T
  return changeRow(record, (row as { id: string }).id, (found) => setField(found, fields, value)) as T
}

function setField(holder: unknown, [field, ...rest]: PlacePath, value: unknown): unknown {
  if (field === undefined) return value
  const { [field]: old, ...others } = isRecord(holder) ? holder : {}
  const next = setField(old, rest, value)
  return next === undefined ? others : { ...others, [field]: next }
}

function changeRow(part: unknown, id: string, change: (row: object) => unknown): unknown {
  if (Array.isArray(part)) {
    return part.flatMap((entry) => {
      const next = isRow(entry) && entry.id === id ? change(entry) : changeRow(entry, id, change)
      return next === undefined ? [] : [next]
    })
  }
  return isRecord(part) ? mapFields(part, (value) => changeRow(value, id, change)) : part
}
