import { createContext, useContext } from 'react'
import { changedFields } from '@/data/projects'
import type { GearItem, ProjectSnapshot } from '@/types'
import { useGearList } from '../gearListView'

interface Place {
  item: GearItem
  categoryId: string
}

/** The rows of the last export, by id; null when there was none. */
export type ExportedRows = ReadonlyMap<string, Place> | null

interface ExportedList {
  rows: ExportedRows
  hasTemporary: boolean
  /** Whether rows say what happened to them. */
  hasMarks: boolean
}

export const ExportedRowsContext = createContext<ExportedList>({
  rows: null,
  hasTemporary: false,
  hasMarks: true,
})

export function indexExportedRows(snapshot: ProjectSnapshot | undefined) {
  if (!snapshot) return { rows: null, hasTemporary: false }
  const rows = new Map<string, Place>()
  for (const list of [snapshot.categories, snapshot.temporaryGear]) {
    for (const category of list ?? []) {
      for (const item of category.items ?? []) rows.set(item.id, { item, categoryId: category.id })
    }
  }
  return { rows, hasTemporary: !!snapshot.temporaryGear }
}

/** A row as it was exported. */
export const useExportedItem = (itemId: string): GearItem | undefined =>
  useContext(ExportedRowsContext).rows?.get(itemId)?.item

export interface RowChange {
  type: 'added' | 'modified'
  /** The quantity of the last export, where it was another one. */
  oldQuantity?: number
}

/** What happened to a row since the last export; undefined for nothing. */
export function useRowChange(item: GearItem, categoryId: string): RowChange | undefined {
  const { rows, hasTemporary, hasMarks } = useContext(ExportedRowsContext)
  const { view } = useGearList()
  const isTemporary = view.getState().viewMode === 'temporary'
  // Older exports did not keep the temporary gear: nothing can be said about it.
  if (!rows || !hasMarks || (isTemporary && !hasTemporary)) return undefined
  const before = rows.get(item.id)
  if (!before) return { type: 'added' }
  const changes = changedFields(before.item, item)
  if (!changes && before.categoryId === categoryId) return undefined
  const oldQuantity = changes?.quantity?.from
  return { type: 'modified', ...(oldQuantity !== undefined && { oldQuantity: Number(oldQuantity) }) }
}
