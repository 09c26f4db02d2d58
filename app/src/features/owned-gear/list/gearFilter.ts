import { conditionOf, countUnits, type GearStatus, isOwnedGearDeleted, statusOf } from '@/data/owned-gear'
import type { GearCondition } from '@/data/records/ownedGear'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'

/** What part of the register is shown. Each field narrows it. */
export interface GearView {
  /** Deleted items stand only here. */
  isDeleted?: boolean
  /** Slug; "" for items without one. */
  category?: string
  condition?: GearCondition
  status?: GearStatus
  brands?: readonly string[]
}

export const wholeRegister: GearView = {}

export const filterGear = (items: readonly ListedGear[], view: GearView): readonly ListedGear[] =>
  items.filter(
    (item) =>
      isOwnedGearDeleted(item) === Boolean(view.isDeleted) &&
      (view.category === undefined || item.__category === view.category) &&
      (view.condition === undefined || conditionOf(item) === view.condition) &&
      (view.status === undefined || statusOf(item) === view.status) &&
      (!view.brands?.length || view.brands.includes(item.__deviceBrand)),
  )

/** What all units of an item would cost today. */
export const replacementOf = (item: ListedGear): number =>
  Math.max(0, item.replacement_value || 0) * countUnits(item)
