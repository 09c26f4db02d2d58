import type { OwnedGearItem } from '@/data/records/ownedGear'
import { countUnits } from './ownedGear'
import { withUnitCount } from './units'

const countApart = ({ units_apart = [] }: OwnedGearItem) =>
  units_apart.reduce((sum, { count }) => sum + count, 0)

/** Two devices may each have taken another unit out of a row at once: both are gone from it. */
export function recountUnits(merged: OwnedGearItem, sides: readonly OwnedGearItem[]): OwnedGearItem {
  const [whole = 0, ...others] = sides.map((side) => countUnits(side) + countApart(side))
  const left = Math.max(1, whole - countApart(merged))
  if (!merged.units_apart?.length || others.some((total) => total !== whole)) return merged
  return countUnits(merged) === left ? merged : { ...merged, ...withUnitCount(merged, left) }
}
