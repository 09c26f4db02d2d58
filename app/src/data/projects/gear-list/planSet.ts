import {
  isOutOfService,
  isOwnedGearThere,
  ownedGearTitle,
  ownedUnits,
  withSetPrices,
} from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { Category, GearItem, Project } from '@/types'
import { isCanceled } from './comingItems'
import { withQuantity } from './gearItemOps'
import { ownedIdOf, ownedUnitsOfRow } from './gearLines'
import { type GearSetRowOptions, gearSetToGearListRows } from './gearRows'

/** One member of a set before it is added to a gear list. */
export interface PlannedMember {
  id: string
  name: string
  state: 'new' | 'there' | 'partial' | 'outOfService' | 'gone'
  /** How many units the set has of it, and how many are on the list. */
  wanted: number
  onList: number
  /** The item; undefined once it is gone from the register. */
  item?: OwnedGearItem
  /** What is added: nothing for what is there or can't go out. */
  row?: GearItem
}

interface SetPlan extends GearSetRowOptions {
  ownedGear: readonly OwnedGearItem[]
  /** The list to which the set is added: other dates need the same gear again. */
  categories: readonly Category[]
}

/** The own units that a row of a set stands for, also where somebody else brings them this time. */
function listedUnitsOf(row: GearItem): [string, number][] {
  const own = ownedUnitsOfRow(row)
  return own.length || !row._ownedGearId || isCanceled(row) ? own : [[row._ownedGearId, row.quantity]]
}

/** How many units of each own item these rows stand for. */
function countOwnUnits(rows: readonly GearItem[]): ReadonlyMap<string, number> {
  const counts = new Map<string, number>()
  for (const [id, units] of rows.flatMap(listedUnitsOf)) counts.set(id, (counts.get(id) ?? 0) + units)
  return counts
}

/** The rows that share their dates with a category: on other dates the same gear is needed again. */
export function categoriesBeside(project: Project | undefined, categoryId: string): readonly Category[] {
  const dated = project?.temporaryGear.filter(({ id }) => id === categoryId) ?? []
  return dated.length ? dated : (project?.categories ?? [])
}

/** How many units of each own item a list has outside of a set that stands in a category. */
export const unitsBesideSet = (project: Project | undefined, categoryId: string, setId: string) =>
  countOwnUnits(
    categoriesBeside(project, categoryId).flatMap(({ id, items }) =>
      id === categoryId ? items.filter(({ _gearSetId }) => _gearSetId !== setId) : items,
    ),
  )

/** The chosen rows, without what sets that were chosen together with them bring: nobody wants a unit twice. */
export function rowsBesideSets(chosen: readonly GearItem[], ofSets: readonly GearItem[]): GearItem[] {
  const brought = countOwnUnits(ofSets)
  return chosen.flatMap((row) => {
    const units = brought.get(ownedIdOf(row) ?? '') ?? 0
    if (row.quantity > units) return units ? withQuantity(row, row.quantity - units) : row
    return []
  })
}

/** What adding a set would do to a gear list, member by member. */
export function planSet(
  set: GearSet,
  { ownedGear, categories, ...options }: SetPlan,
): readonly PlannedMember[] {
  const register = new Map(ownedGear.map((item) => [item.id, item]))
  const onLists = countOwnUnits(categories.flatMap(({ items }) => items))
  const priced = withSetPrices(set, ownedGear)
  return (set.items ?? []).map((member): PlannedMember => {
    const { owned_gear_id: id } = member
    const item = register.get(id)
    const wanted = member.quantity || 1
    const onList = Math.min(wanted, onLists.get(id) ?? 0)
    const plan = { id, name: item ? ownedGearTitle(item) : '', wanted, onList, item }
    if (!item || !isOwnedGearThere(item) || !ownedUnits(item)) return { ...plan, state: 'gone' }
    if (onList === wanted) return { ...plan, state: 'there' }
    if (isOutOfService(item)) return { ...plan, state: 'outOfService' }
    const missing = { ...priced, items: [{ ...member, quantity: wanted - onList }] }
    const [row] = gearSetToGearListRows(missing, [item], options)
    return { ...plan, state: onList ? 'partial' : 'new', row }
  })
}
