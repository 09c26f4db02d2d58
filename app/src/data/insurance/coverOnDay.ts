import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { type Cover, coverOf, isCovered } from './cover'
import { policiesOf } from './projectInsurance'

interface Hit {
  /** When it was hit, "YYYY-MM-DD". */
  day: string
  units: number
  gearSets: readonly GearSet[]
}

/**
 * The cover that own gear had when something happened to it, also by a policy of its set. What has ended since paid then, and
 * nobody has to be warned of its end.
 */
export function coverOnDay(item: OwnedGearItem, { day, units, gearSets }: Hit): Cover {
  const cover = coverOf(policiesOf(item, units, gearSets), day)
  return isCovered(cover.status) ? { ...cover, status: 'insured' } : cover
}
