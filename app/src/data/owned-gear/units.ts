import type { OwnedGearItem } from '@/data/records/ownedGear'
import { isNumber } from '@/shared/utils/plain'
import { countUnits } from './ownedGear'

/** The most units for which one row of the register stands. */
export const mostUnits = 999

type UnitFields = Partial<
  Pick<
    OwnedGearItem,
    'quantity' | 'quantity_total' | 'serial_number' | 'serial_numbers' | 'purchase_date' | 'purchase_dates'
  >
>

/** Fields that each unit has for itself: a list, and beside it one for the first unit, which much else reads. */
const ofEachUnit = {
  serial: { list: 'serial_numbers', first: 'serial_number' },
  purchaseDate: { list: 'purchase_dates', first: 'purchase_date' },
} as const

export type UnitField = keyof typeof ofEachUnit

function listOf(item: OwnedGearItem, field: UnitField): readonly string[] {
  const { list, first } = ofEachUnit[field]
  const values = item[list]
  if (values?.length) return values
  if (item[first]) return [item[first]]
  return []
}

const padded = (values: readonly string[], length: number) =>
  Array.from({ length: Math.max(length, values.length) }, (_, index) => values[index] ?? '')

/** One text for each unit, "" where there is none. What is known of units that are gone stays in the record. */
export const unitValues = (item: OwnedGearItem, field: UnitField): string[] =>
  padded(listOf(item, field), countUnits(item)).slice(0, countUnits(item))

/** The serial number of each unit that has one. */
export const serialsOf = (item: OwnedGearItem): string[] => unitValues(item, 'serial').filter(Boolean)

/** Whether a whole number that somebody typed stands on an item: its asset tag, or the serial number of a unit. */
export function bearsNumber(
  { serial_numbers = [], serial_number, asset_tag }: OwnedGearItem,
  typed: string,
): boolean {
  const wanted = typed.trim().toLowerCase()
  return (
    wanted !== '' &&
    [...serial_numbers, serial_number, asset_tag].some((number) => number?.trim().toLowerCase() === wanted)
  )
}

/** When the first unit was bought, else the first that has a day; values count from then on. */
export const purchaseDateOf = (item: OwnedGearItem): string | undefined =>
  item.purchase_date || item.purchase_dates?.find(Boolean) || undefined

/** When each unit was bought. Where nobody knows it of one, it is as old as the first. */
export const unitDates = (item: OwnedGearItem): string[] =>
  unitValues(item, 'purchaseDate').map((date) => date || purchaseDateOf(item) || '')

/** The days on which units were bought, each once. */
export const purchaseDatesOf = (item: OwnedGearItem): string[] => [
  ...new Set(unitDates(item).flatMap((date) => date.slice(0, 10) || [])),
]

/** Serial numbers as they come out of a table, a mail or a delivery note. */
export const serialsIn = (text: string): string[] =>
  text.split(/[\r\n\t;,]+/).flatMap((part) => part.trim() || [])

export function withUnitCount(item: OwnedGearItem, wanted: number): UnitFields {
  const quantity = Math.min(mostUnits, Math.max(1, Math.trunc(wanted) || 1))
  const serials = padded(listOf(item, 'serial'), quantity)
  return {
    quantity,
    // Whoever reads the total first would go on with the old number.
    ...(isNumber(item.quantity_total) && { quantity_total: quantity }),
    serial_number: serials[0] || item.serial_number || '',
    serial_numbers: serials,
    purchase_dates: padded(listOf(item, 'purchaseDate'), quantity),
  }
}

export function withUnitValue(
  item: OwnedGearItem,
  field: UnitField,
  index: number,
  value: string,
): UnitFields {
  const { list, first } = ofEachUnit[field]
  const values = padded(listOf(item, field), countUnits(item)).with(index, value)
  return { [list]: values, ...(index === 0 && { [first]: value }) }
}
