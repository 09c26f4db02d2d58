import { countUnits, isOwnedGearThere } from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { InsurancePolicy } from './cover'

/** One line of a list for insurers: an item or a whole set. */
export type InsuranceRow<Item extends OwnedGearItem = OwnedGearItem> = {
  id: string
  policies: readonly InsurancePolicy[]
} & (
  | {
      kind: 'item'
      item: Item
      /** How many units belong to no set. */
      units: number
    }
  | {
      kind: 'set'
      set: GearSet
      replacementValue: number | null
      purchasePrice: number | null
      /** The items that it stands for. */
      childIds: readonly string[]
    }
)

export const isExcludedFromInsurance = ({ excluded_from_insurance }: OwnedGearItem): boolean =>
  Boolean(excluded_from_insurance)

/** Nobody pays for a policy of what is lost. */
export const isInsurable = (item: OwnedGearItem): boolean =>
  isOwnedGearThere(item) && !isExcludedFromInsurance(item)

/** The members for which a set stands on lists for insurers. */
export const insuredMembers = ({ insurance_export_as_set, deleted_at, items = [] }: GearSet) =>
  insurance_export_as_set === true && !deleted_at
    ? items.filter(
        ({ owned_gear_id, excluded_from_set_export }) => owned_gear_id && !excluded_from_set_export,
      )
    : []

/**
 * Each unit stands on one row: on that of its set, where the owner insures the set as a whole, else on that of its
 * item. Of two such sets that share it, the first has it. A set of which nothing is left to insure has no row.
 */
export function buildInsuranceExportRows<Item extends OwnedGearItem>(
  insurable: readonly Item[],
  gearSets: readonly GearSet[],
): InsuranceRow<Item>[] {
  const unitsLeft = new Map(insurable.map((item) => [item.id, countUnits(item)]))
  const sets = gearSets.flatMap((set): InsuranceRow<Item>[] => {
    const members = insuredMembers(set).filter(({ owned_gear_id: id }) => (unitsLeft.get(id) ?? 0) > 0)
    if (!members.length) return []
    for (const { owned_gear_id: id, quantity } of members)
      unitsLeft.set(id, (unitsLeft.get(id) ?? 0) - (quantity || 1))
    return [
      {
        kind: 'set',
        id: set.id,
        set,
        policies: set.insurance_policies ?? [],
        replacementValue: set.replacement_value ?? null,
        purchasePrice: set.purchase_price ?? null,
        childIds: members.map(({ owned_gear_id: id }) => id),
      },
    ]
  })
  const items = insurable.flatMap((item): InsuranceRow<Item>[] => {
    const units = unitsLeft.get(item.id) ?? 0
    return units > 0
      ? [{ kind: 'item', id: item.id, item, units, policies: item.insurance_policies ?? [] }]
      : []
  })
  return [...sets, ...items]
}
