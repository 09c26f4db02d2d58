import { mostUnits } from '@/data/owned-gear'
import type { AssetDisposal, AssetOpening, FixedAsset } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { isGiven } from '@/shared/utils/plain'

/** What depreciation reads: a piece of own gear as it is, or a fixed asset by `assetToAfaItem`. */
export interface AfaItem
  extends Partial<
    Pick<
      OwnedGearItem,
      | 'id'
      | 'label'
      | 'name'
      | 'purchase_price'
      | 'depreciation_years'
      | 'depreciation_method'
      | 'quantity_total'
      | 'quantity'
      | 'purchase_date'
      | 'purchase_dates'
    >
  > {
  purchasePrice?: number | undefined
  usefulLifeYears?: number | undefined
  depreciationMethod?: string
  purchaseDate?: string | undefined
  opening?: AssetOpening | null
  disposal?: AssetDisposal | null
}

/** The useful life in years, where nobody has given one. */
export const defaultLife = 5

const firstOf = <T>(...values: T[]): T | undefined => values.find(isGiven)

export interface AfaInputs {
  /** The price of one unit. */
  base: number
  usefulLifeYears: number
  method: string
  quantity: number
  /** The day on which each unit was bought; none where no day is known. */
  dates: readonly string[]
}

const known = new WeakMap<AfaItem, AfaInputs>()

export function afaInputsFromGear(item: AfaItem): AfaInputs {
  const inputs = known.get(item) ?? readInputs(item)
  known.set(item, inputs)
  return inputs
}

function readInputs(item: AfaItem): AfaInputs {
  const count = Math.trunc(Number(firstOf(item.quantity_total, item.quantity))) || 1
  const quantity = Math.min(mostUnits, Math.max(1, count))
  const given = (item.purchase_dates ?? []).filter(Boolean).slice(0, quantity)
  const first = given[0] ?? firstOf(item.purchase_date, item.purchaseDate)
  return {
    base: Number(firstOf(item.purchase_price, item.purchasePrice)) || 0,
    usefulLifeYears: Number(firstOf(item.depreciation_years, item.usefulLifeYears)) || defaultLife,
    method: firstOf<string | undefined>(item.depreciation_method, item.depreciationMethod) ?? 'straight-line',
    quantity,
    dates: first ? Array.from({ length: quantity }, (_, unit) => given[unit] ?? first) : [],
  }
}

/** Nothing for what was noted of own gear that isn't there. */
export function assetToAfaItem(
  asset: FixedAsset | null | undefined,
  gearItem?: AfaItem | null,
): AfaItem | null {
  if (!asset) return null
  const { opening = null, disposal = null } = asset
  if (asset.source === 'gear') return gearItem ? { ...gearItem, opening, disposal } : null
  return {
    id: asset.id,
    purchasePrice: asset.acquisitionCost,
    usefulLifeYears: asset.usefulLifeYears,
    purchaseDate: asset.acquisitionDate,
    depreciation_method: 'straight-line',
    quantity: 1,
    label: asset.name,
    opening,
    disposal,
  }
}
