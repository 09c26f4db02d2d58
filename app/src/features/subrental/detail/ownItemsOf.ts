import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { buildNoteSheet, linesOf, summarizeAllReturnConditions } from '@/data/rental'

/** Own gear of a rental, each item once. */
export const ownItemsOf = (rental: RentalTransaction): { value: string; label: string }[] => [
  ...new Map(
    linesOf(rental).flatMap(({ gear_id: value, name: label = '' }) =>
      value ? [[value, { value, label }] as const] : [],
    ),
  ).values(),
]

/** Own gear that came back broken, each item once. */
export function brokenGearOf(rental: RentalTransaction): string[] {
  const { perItem } = summarizeAllReturnConditions(rental)
  const broken = new Set(
    perItem.flatMap(({ condition, itemId }) => (condition === 'damaged' && itemId) || []),
  )
  return [...new Set(linesOf(rental).flatMap(({ id, gear_id }) => (broken.has(id) && gear_id) || []))]
}

/** Serial numbers of the units that came back broken, as far as the return knows them. */
export function brokenSerialsOf(
  rental: RentalTransaction,
  gear: ReadonlyMap<string, OwnedGearItem>,
): string[] {
  const { perItem } = summarizeAllReturnConditions(rental)
  const serials = perItem.flatMap(({ condition, noteId, rowKey, unitId }) => {
    if (condition !== 'damaged') return []
    const { rows } = buildNoteSheet(rental, { kind: 'return', noteId }, gear)
    const units = rows.find(({ key }) => key === rowKey)?.units
    return units?.find(({ id }) => id === unitId)?.serial || []
  })
  return [...new Set(serials)]
}
