import { returnIdOf } from '@/core/rental'
import { itemIdOfUnit, itemIdsSince } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { buildNoteSheet, linesOf, summarizeAllReturnConditions, unitBodyId } from '@/data/rental'
import type { FoundGear } from '@/shared/components/damage-reports'

/** Own gear of a rental, each item once. */
export const ownItemsOf = (rental: RentalTransaction): { value: string; label: string }[] => [
  ...new Map(
    linesOf(rental).flatMap(({ gear_id: value, name: label = '' }) =>
      value ? [[value, { value, label }] as const] : [],
    ),
  ).values(),
]

/** Own gear that came back broken, then what didn't come back: a damage report is about one or the other. */
export function gearToReport(
  rental: RentalTransaction,
  gear: ReadonlyMap<string, OwnedGearItem>,
): FoundGear[] {
  const { perItem } = summarizeAllReturnConditions(rental)
  const gearIds = new Map(linesOf(rental).map(({ id, gear_id }) => [id, gear_id]))
  const found = perItem.flatMap(({ condition, itemId = '', noteId, partId, rowKey, unitId }) => {
    const gearId = gearIds.get(itemId)
    // What lacks one of its parts is back all the same.
    if (!gearId || (condition === 'missing' && partId !== unitBodyId)) return []
    const { rows } = buildNoteSheet(rental, { kind: 'return', noteId }, gear)
    const units = rows.find(({ key }) => key === rowKey)?.units
    const serial = units?.find(({ id }) => id === unitId)?.serial
    const item = gear.get(gearId)
    // The unit may be an item of its own since, and the row that it came from is fine.
    const ids = serial
      ? [itemIdOfUnit(gearId, serial, [...gear.values()])]
      : item
        ? itemIdsSince(item, returnIdOf(rental.id, { kind: 'return', noteId }))
        : [gearId]
    return [{ condition, ids, serial }]
  })
  return (['damaged', 'missing'] as const).map((condition) => {
    const units = found.filter((unit) => unit.condition === condition)
    return {
      type: condition === 'missing' ? 'lost' : condition,
      ids: [...new Set(units.flatMap(({ ids }) => ids))],
      serials: [...new Set(units.flatMap(({ serial }) => serial || []))],
    }
  })
}
