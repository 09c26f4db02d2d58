import {
  isOutOfService,
  isOwnedGearThere,
  nameOfOwnedGear,
  ownedUnits,
  withSetPrices,
} from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { Category, GearItem } from '@/types'
import { ownedUnitsOfRow } from './gearLines'
import { type GearSetRowOptions, gearSetToGearListRows } from './gearRows'

/** One member of a set before it is added to a gear list. */
export interface PlannedMember {
  id: string
  name: string
  state: 'new' | 'there' | 'partial' | 'outOfService' | 'gone'
  /** How many units the set has of it, and how many are on the list. */
  wanted: number
  onList: number
  /** Undefined once it is gone from the register. */
  item?: OwnedGearItem
  /** What is added: nothing for what is there or can't go out. */
  row?: GearItem
}

interface SetPlan extends GearSetRowOptions {
  ownedGear: readonly OwnedGearItem[]
  /** The list to which the set is added: other dates need the same gear again. */
  categories: readonly Category[]
}

/** What adding a set would do to a gear list, member by member. */
export function planSet(
  set: GearSet,
  { ownedGear, categories, ...options }: SetPlan,
): readonly PlannedMember[] {
  const register = new Map(ownedGear.map((item) => [item.id, item]))
  const onLists = new Map<string, number>()
  for (const [id, units] of categories.flatMap(({ items }) => items).flatMap(ownedUnitsOfRow))
    onLists.set(id, (onLists.get(id) ?? 0) + units)
  const priced = withSetPrices(set, ownedGear)
  return (set.items ?? []).map((member): PlannedMember => {
    const { owned_gear_id: id } = member
    const item = register.get(id)
    const wanted = member.quantity || 1
    const onList = Math.min(wanted, onLists.get(id) ?? 0)
    const plan = { id, name: item ? nameOfOwnedGear(item) : '', wanted, onList, item }
    if (!item || !isOwnedGearThere(item) || !ownedUnits(item)) return { ...plan, state: 'gone' }
    if (onList === wanted) return { ...plan, state: 'there' }
    if (isOutOfService(item)) return { ...plan, state: 'outOfService' }
    const missing = { ...priced, items: [{ ...member, quantity: wanted - onList }] }
    const [row] = gearSetToGearListRows(missing, [item], options)
    return { ...plan, state: onList ? 'partial' : 'new', row }
  })
}
