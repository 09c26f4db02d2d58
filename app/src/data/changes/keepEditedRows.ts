import { type Difference, differenceOf } from '@/shared/utils/difference'
import { isRecord } from '@/shared/utils/plain'
import { type Row, rowsById } from '@/shared/utils/rows'
import { mapList, withFields } from '@/shared/utils/shape'
import { indexRows, mapFields, rowsIn } from './rows'

/**
 * One side with those rows back that it removed while the other side edited them. Merging then finds every row that
 * somebody still works on, also a list whose rows one side has moved away before it removed the list.
 */
export function keepEditedRows<T>(side: T, common: unknown, other: unknown, onKept: (row: Row) => void): T {
  const held = indexRows(side)
  return keepIn(side, common, other) as T

  function keepIn(part: unknown, was: unknown, theirs: unknown): unknown {
    const rows = rowsById(part)
    const old = rowsById(was)
    const others = rowsById(theirs)
    if (rows && old && others) {
      const kept = mapList(
        [...rows.values()],
        (row) => keepIn(row, old.get(row.id), others.get(row.id)) as Row,
      )
      let above = -1
      for (const [id, row] of old) {
        const place = rows.has(id) ? kept.findIndex((one) => one.id === id) : -1
        const isDropped = place < 0 && others.has(id) && !held.has(id) && differenceOf(row, others.get(id))
        if (isDropped) {
          kept.splice(above + 1, 0, withoutRows(held, row) as Row)
          onKept(others.get(id) as Row)
        }
        above = isDropped ? above + 1 : place < 0 ? above : place
      }
      return kept.length === rows.size && kept.every((row) => rows.get(row.id) === row) ? part : kept
    }
    if (!isRecord(part) || !isRecord(was) || !isRecord(theirs)) return part
    const fields = Object.entries(part).map(([key, value]) => [key, keepIn(value, was[key], theirs[key])])
    return withFields(part, Object.fromEntries(fields))
  }
}

/** A row stands once: what the side holds elsewhere by now does not come back with its old list. */
function withoutRows(held: ReadonlyMap<string, Row>, value: unknown): unknown {
  const rows = rowsById(value)
  if (rows) return [...rows.values()].filter(({ id }) => !held.has(id)).map((row) => withoutRows(held, row))
  return isRecord(value) ? mapFields(value, (part) => withoutRows(held, part)) : value
}

/**
 * One side with those rows as they were that the other side removed and in which nobody has typed since. What the
 * application noted in them by itself would bring them back.
 */
export function withoutNotes<T>(
  side: T,
  common: unknown,
  other: unknown,
  isEdit: (difference: Difference) => boolean,
): T {
  const there = new Set(Array.from(rowsIn(other), ({ id }) => id))
  return forget(side, common) as T

  function forget(part: unknown, was: unknown): unknown {
    if (part === was) return part
    const rows = rowsById(part)
    const old = rowsById(was)
    if (rows && old) {
      return mapList(part as Row[], (row) => {
        const before = old.get(row.id)
        const difference = before && !there.has(row.id) && differenceOf(before, row)
        return difference && !isEdit(difference) ? before : (forget(row, before) as Row)
      })
    }
    return isRecord(part) && isRecord(was)
      ? mapFields(part, (value, field) => forget(value, was[field]))
      : part
  }
}
