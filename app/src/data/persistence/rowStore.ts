import type { DBSchema, IDBPObjectStore } from 'idb'
import { isRecord } from '@/shared/utils/plain'
import { compareRows, type Row, rowsById } from '@/shared/utils/rows'
import type { EntityRecord } from '@/types'
import { orderRecords } from './stateChanges'

export interface StoredOrder {
  recordOrder: readonly string[]
}

export const isOrder = (value: unknown): value is StoredOrder =>
  isRecord(value) && Array.isArray(value.recordOrder)

/**
 * Long lists within a record, such as the takes of a project, stand beside it in "rows": the order of each list under
 * [key, id, field], and its rows under that and their own id. So a new take writes no other.
 */
export interface RowSchema extends DBSchema {
  rows: { key: string[]; value: EntityRecord | StoredOrder }
}

type RowStore<Mode extends 'readonly' | 'readwrite'> = Pick<
  IDBPObjectStore<RowSchema, ['rows'], 'rows', Mode>,
  'get' | 'getAll' | 'getAllKeys' | (Mode extends 'readwrite' ? 'put' | 'delete' : never)
>

/** Everything at or below a key. */
export const rangeOf = (...key: string[]) => IDBKeyRange.bound(key, [...key, []])

type Lists = Map<string, { order: readonly string[]; rows: EntityRecord[] }>

/** The rows in a range, as a function that gives a record its lists back. */
export async function readRows(store: RowStore<'readonly'>, range: IDBKeyRange | null = null) {
  const [keys, values] = await Promise.all([store.getAllKeys(range), store.getAll(range)])
  const found = new Map<string, Lists>()
  keys.forEach(([key = '', id = '', field = '', rowId], index) => {
    const value = values[index]
    const name = `${key}/${id}`
    const lists: Lists = found.get(name) ?? new Map()
    found.set(name, lists)
    const list = lists.get(field) ?? { order: [], rows: [] }
    if (rowId === undefined) list.order = isOrder(value) ? value.recordOrder : []
    else if (isRecord(value)) list.rows.push(value as EntityRecord)
    lists.set(field, list)
  })

  return <T extends EntityRecord>(key: string, id: string, record: T): T => {
    const lists = found.get(`${key}/${id}`)
    if (!lists) return record
    const joined: Record<string, unknown> = { ...record }
    for (const [field, { order, rows }] of lists) {
      // A window of an older version writes the list into the record, and knows no other rows.
      const within = rowsById<EntityRecord>(joined[field])
      const others = within ? rows.filter((row) => !within.has(row.id)) : rows
      joined[field] = [...orderRecords(others, order), ...(within?.values() ?? [])]
    }
    return joined as T
  }
}

/** Begins to write a value. Null where it cannot be stored. */
export type Write = () => Promise<unknown> | null

interface Stored {
  /** The record as it stands in the database, without its long lists. */
  record: EntityRecord | undefined
  /** The record as the writer knows it: rows that are still the same objects stand there already. */
  known: EntityRecord | undefined
}

/** What has to be written of the long lists of a record, and the record without them. */
export async function splitRows<T extends EntityRecord>(
  store: RowStore<'readwrite'>,
  put: (row: EntityRecord, key: string[]) => Promise<unknown> | null,
  place: readonly [key: string, id: string],
  record: T,
  fields: readonly string[],
  { record: old, known }: Stored,
): Promise<{ bare: T; writes: Write[] }> {
  const bare: Record<string, unknown> = { ...record }
  const writes: Write[] = []
  for (const field of fields) {
    const key = [...place, field]
    const stored = await store.get(key)
    const rows = rowsById<EntityRecord>(record[field])
    if (!rows) {
      if (stored) writes.push(() => store.delete(rangeOf(...key)))
      continue // what is no list of rows stays in the record
    }
    delete bare[field]
    // Older data has the list in the record itself.
    const knownRows = old && !Object.hasOwn(old, field) ? rowsById<Row>(known?.[field]) : null
    const before = isOrder(stored) ? new Map(stored.recordOrder.map((id) => [id, knownRows?.get(id)])) : null
    const { written, removed, order } = compareRows(before, rows)
    for (const row of written) writes.push(() => put(row, [...key, row.id]))
    for (const id of removed) writes.push(() => store.delete([...key, id]))
    if (order) writes.push(() => store.put({ recordOrder: order }, key))
  }
  return { bare: bare as T, writes }
}
