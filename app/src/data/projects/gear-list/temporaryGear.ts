/*
 * Groups temporary gear categories into the cards of the temporary view, copies a card for another
 * period, and splits the camera slots of a merged row among its source rows. The three functions
 * work independently and return new objects without changing their input. Categories and rows may
 * come from stored data, so their shape is checked at run time and missing values get defaults.
 */
import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import type { Category, GearItem, Stored } from '@/types'
import { asOwnRow } from './generatedRows'
import { notYetOrdered } from './notYetOrdered'

export interface BookingPeriod {
  dateMode: 'range' | 'specific'
  startDate: string
  endDate: string
  specificDates: string[]
}

/** What the temporary view shows as one card: a category of the user, or all categories of one package. */
export type TemporaryGearBlock =
  | { kind: 'standalone'; category: Category }
  | ({
      kind: 'package-card'
      packageCardId: string
      packageCardLabel: string
      categories: Category[]
    } & BookingPeriod)

export function groupTemporaryGearByCard(categories: unknown): TemporaryGearBlock[] {
  if (!Array.isArray(categories)) return []
  const blocks: TemporaryGearBlock[] = []
  const cards = new Map<string, Category[]>()
  for (const category of categories.filter(isRecord) as Stored<Category>[]) {
    const { packageCardId, packageCardLabel, specificDates } = category
    // Undefined for the first category of a package, which then opens the card; later ones join it
    // wherever they stand in the list.
    const card = packageCardId && cards.get(packageCardId)
    if (!packageCardId) blocks.push({ kind: 'standalone', category })
    else if (card) card.push(category)
    else {
      // The map and the block share this array, so a later push also shows up in the block. Dates
      // and label come from the first category; those of later members are ignored.
      const members = [category]
      cards.set(packageCardId, members)
      blocks.push({
        kind: 'package-card',
        packageCardId,
        packageCardLabel: typeof packageCardLabel === 'string' ? packageCardLabel : '',
        dateMode: category.dateMode ?? 'range',
        startDate: category.startDate ?? '',
        endDate: category.endDate ?? '',
        specificDates: Array.isArray(specificDates) ? specificDates : [],
        categories: members,
      })
    }
  }
  return blocks
}

/** A copy of a card for another period; its rows belong to the user, its gear sets are sets of their own. */
export function duplicateTempGearCategory(
  category: unknown,
  period: Partial<BookingPeriod>,
  { copySuffix = '(Copy)' } = {},
): Category | undefined {
  if (!isRecord(category)) return undefined
  const setIds = new Map<string, string>()
  // Rows that shared a set id share the new one too, so S, S, T becomes two new sets and the copy
  // never joins a set of the original.
  const newSetId = (setId: string) => {
    const id = setIds.get(setId) ?? generateId()
    setIds.set(setId, id)
    return id
  }
  const items = (Array.isArray(category.items) ? category.items : []).map((item: unknown) => {
    // Entries that are no objects pass through unchanged and keep their place.
    if (!isRecord(item)) return item
    // With _ttSyncKey left on, the copy would count as a row of time tracking and row edits would
    // skip it.
    const { _ttSync, _ttSyncKey, ...own } = notYetOrdered(
      asOwnRow(item as Stored<GearItem>),
    ) as Stored<GearItem>
    const { _gearSetId } = own
    return {
      ...own,
      id: generateId(),
      ...(_gearSetId && { _gearSetId: newSetId(_gearSetId) }),
    }
  }) as GearItem[]
  // Just one kind of date survives: a specific period drops start and end, any other drops the
  // single dates. toSorted leaves the caller's array in its order.
  const isSpecific = period.dateMode === 'specific'
  const name = typeof category.name === 'string' ? category.name : ''
  return {
    id: generateId(),
    name: name ? `${name} ${copySuffix}` : copySuffix,
    notes: typeof category.notes === 'string' ? category.notes : '',
    dateMode: isSpecific ? 'specific' : 'range',
    startDate: isSpecific ? '' : (period.startDate ?? ''),
    endDate: isSpecific ? '' : (period.endDate ?? ''),
    specificDates: isSpecific ? (period.specificDates ?? []).toSorted() : [],
    items,
  }
}

export interface CameraSlots {
  id: string
  cameraAssignments: string[]
}

/** Gives the camera slots of a merged row back to the rows behind it, one slot for each unit. */
export function distributeCameraSlots(
  slots: readonly unknown[],
  sourceRows: readonly (Partial<GearItem> | null | undefined)[],
): CameraSlots[] {
  // Runs on across all rows, so their order must match the order in which the slots were merged.
  let next = 0
  return sourceRows.flatMap((row) => {
    // A row without an id uses up no slots; the next row continues at the same place.
    if (!row?.id) return []
    // Missing, zero, negative or unreadable quantities count as one unit, and fractions are cut
    // off: 2.9 gives 2.
    const units = Math.max(1, Math.trunc(Number(row.quantity)) || 1)
    const cameraAssignments = Array.from({ length: units }, () => {
      const slot = slots[next++]
      return typeof slot === 'string' ? slot : ''
    })
    return [{ id: row.id, cameraAssignments }]
  })
}
