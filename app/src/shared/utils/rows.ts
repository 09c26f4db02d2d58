import { isRecord } from './plain'

export type Row = { id: string }

export const isRow = (value: unknown): value is Row =>
  isRecord(value) && typeof value.id === 'string' && value.id !== ''

/** The rows of a list by id; null where the value is no such list and counts as one value. */
export function rowsById<T extends Row = Row>(value: unknown): Map<string, T> | null {
  if (!Array.isArray(value) || !value.every(isRow)) return null
  const rows = new Map(value.map((row) => [row.id, row as T]))
  return rows.size === value.length ? rows : null
}

export interface RowChanges<T> {
  /** New and changed rows. */
  written: readonly T[]
  removed: readonly string[]
  /** The ids of all rows, where rows came, went or moved. */
  order: readonly string[] | null
}

/**
 * What leads from one list to another, row by row. Lists share the rows that did not change, so comparing identities
 * is enough, and thousands of rows take no time. Without a list before, all of it is new.
 */
export function compareRows<T extends Row>(
  before: ReadonlyMap<string, unknown> | null,
  after: ReadonlyMap<string, T>,
): RowChanges<T> {
  const old = [...(before?.keys() ?? [])]
  const ids = [...after.keys()]
  const isMoved = !before || ids.length !== old.length || ids.some((id, index) => id !== old[index])
  return {
    written: [...after.values()].filter((row) => before?.get(row.id) !== row),
    removed: old.filter((id) => !after.has(id)),
    order: isMoved ? ids : null,
  }
}
