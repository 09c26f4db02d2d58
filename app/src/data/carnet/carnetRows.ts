import { libraryIdOf } from '@/data/owned-gear'
import { comingItems, declaredUnits, unitWeights } from '@/data/projects'
import type { CustomsFields, GearItem, LibraryItem, Project } from '@/types'

/** A piece of gear as customs see it: a row of a gear list, or of a sub-rental. */
export interface CarnetRow extends CustomsFields {
  id: string
  name?: string
  /** What the item is, where that is more than its name. */
  label?: string
  quantity?: number
  quantity_total?: number
  weight_g?: number | null
  deviceLibraryItemId?: string
  device_library_item_id?: string
  categoryName?: string
  isCase?: boolean
  providerAssignments?: GearItem['providerAssignments']
  /** The owned gear that a row of a sub-rental stands for. */
  gear_id?: string
}

const hasValue = (value: unknown) => typeof value === 'number' && Number.isFinite(value) && value > 0

export const serialsOf = ({ serial_numbers }: Pick<CarnetRow, 'serial_numbers'>): string[] =>
  (Array.isArray(serial_numbers) ? serial_numbers : []).flatMap((serial) =>
    typeof serial === 'string' ? serial.trim() || [] : [],
  )

export const unitsOf = (row: CarnetRow): number => declaredUnits(row as Partial<GearItem>)

/** All rows of the permanent gear list that come along, in its order. `caseSource` knows which devices are cases. */
export function flattenCarnetItems(
  project: Pick<Project, 'categories'>,
  caseSource: readonly Pick<LibraryItem, 'id' | 'isCase'>[] = [],
): CarnetRow[] {
  const cases = new Set(caseSource.flatMap(({ id, isCase }) => (isCase ? id : [])))
  return (project.categories ?? []).flatMap((category) =>
    comingItems([category])
      .filter(({ id }) => id)
      .map((item) => ({
        ...item,
        device_library_item_id: item.device_library_item_id || item.id,
        categoryName: category.name || '',
        isCase: Boolean(item.isCase) || cases.has(libraryIdOf(item) ?? item.id),
      })),
  )
}

/** What passes customs, with every weight that is known: its place here is its number on all papers. */
export function travellingRows(
  project: Pick<Project, 'categories' | 'logistics'>,
  devices: readonly LibraryItem[],
): CarnetRow[] {
  const excluded = new Set(project.logistics?.excludedItemIds)
  const weightOf = unitWeights(devices)
  return flattenCarnetItems(project, devices).flatMap((row) =>
    excluded.has(row.id) ? [] : { ...row, weight_kg: weightOf(row as GearItem) || undefined },
  )
}

export type CarnetGap = 'value' | 'weight' | 'origin' | 'identity' | 'serials'

/** What customs will ask about this row. Serial number or photo: either tells the thing from another. */
export function gapsOf(row: CarnetRow): CarnetGap[] {
  const gaps: CarnetGap[] = []
  if (!hasValue(row.replacement_value)) gaps.push('value')
  if (!hasValue(row.weight_kg)) gaps.push('weight')
  if (!row.country_of_origin?.trim()) gaps.push('origin')
  const serials = serialsOf(row)
  if (!serials.length && !row.photo_url) gaps.push('identity')
  // A unit that stays at home was taken off the list, and customs would look for it.
  if (serials.length > unitsOf(row)) gaps.push('serials')
  return gaps
}
