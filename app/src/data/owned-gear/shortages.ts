import type { OwnedGearItem } from '@/data/records/ownedGear'
import { countUnits, isOutOfService, isOwnedGearDeleted } from './ownedGear'

/** Own gear with which somebody goes on planning, though some or all of it was lost, broken or sold since. */
export interface GearShortage extends Pick<OwnedGearItem, 'status' | 'condition'> {
  /** Its owner has deleted it. */
  isDeleted: boolean
  planned: number
  /** Units that can still go out. */
  left: number
}

/** What is missing of so many units. Where there were never as many, the rest comes from others, and nothing is. */
export function shortageOf(
  item: OwnedGearItem | undefined,
  planned: number,
  itemOf: (id: string) => OwnedGearItem | undefined,
): GearShortage | undefined {
  if (!item || !planned) return undefined
  const isDeleted = isOwnedGearDeleted(item)
  if (!isDeleted && !isOutOfService(item) && !item.units_apart?.length) return undefined
  const { status, condition, units_apart = [] } = item
  const units = [item, ...units_apart.map(({ id }) => itemOf(id))]
  const left = units.reduce(
    (sum, unit) =>
      unit && !isOwnedGearDeleted(unit) && !isOutOfService(unit) ? sum + countUnits(unit) : sum,
    0,
  )
  return left < planned ? { planned, left, status, condition, isDeleted } : undefined
}
