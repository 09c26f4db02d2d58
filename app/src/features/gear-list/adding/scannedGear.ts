import {
  bearsNumber,
  isOwnedGearThere,
  itemIdOfUnit,
  parseAssetQr,
  type ResolvedAssetQr,
  resolveAssetQr,
  unitOnLabel,
} from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'

/** The owned item or gear set that a label names. Without a camera a person types what stands on it: a number. */
export function findScannedGear(
  text: string,
  ownedGear: readonly OwnedGearItem[],
  gearSets: readonly GearSet[],
): ResolvedAssetQr {
  const there = ownedGear.filter(isOwnedGearThere)
  const parsed = parseAssetQr(text)
  if (parsed.kind !== 'unknown') {
    const { kind, id } = parsed
    return resolveAssetQr({
      parsed: kind === 'item' ? { kind, id: itemIdOfUnit(id, unitOnLabel(text), ownedGear) } : parsed,
      effectiveOwnedGear: there,
      effectiveGearSets: gearSets.filter(({ deleted_at }) => !deleted_at),
    })
  }
  const item = there.find((one) => bearsNumber(one, text))
  return item ? { kind: 'item', item } : { kind: 'not_found' }
}
