import { roundMoney } from '@common/money'
import { inputTaxOf, ownedGearSeedFromExpense } from '@/data/billing'
import { countUnits } from '@/data/owned-gear'
import type { Expense } from '@/data/records/expenses'
import { fixedAssets } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { getIssuer } from '../companies'
import { updateOwnedGear } from '../owned-gear'
import { updateRecord } from '../records'

/** The tax office gives the VAT back, but to a small business: only the rest loses its value. */
export function seedOf(expense: Expense) {
  const { purchase_price: gross, ...seed } = ownedGearSeedFromExpense(expense)
  const { isSmallBusiness, countryCode } = getIssuer(expense)
  const net = isSmallBusiness ? gross : gross && roundMoney(gross - inputTaxOf(expense, countryCode))
  const { companyId } = expense
  return { ...seed, ...(net && { purchase_price: net }), ...(companyId && { companyId }) }
}

/** Whether an item has its price from this expense: one that somebody has typed differs. */
export const hasPriceOf = (item: OwnedGearItem, { purchase_price: price = 0 }: ReturnType<typeof seedOf>) =>
  (item.purchase_price ?? 0) === roundMoney(price / countUnits(item))

/** Own gear and assets that were bought with an expense cost what it says, and stand in its books, also after it was corrected. */
export function carryPrice(before: Expense, after: Expense): void {
  const { linkedOwnedGearId: gearId, linkedAssetId: assetId } = after
  const old = seedOf(before)
  const next = seedOf(after)
  const hasMoved = old.companyId !== next.companyId
  if (!hasMoved && old.purchase_price === next.purchase_price && old.purchase_date === next.purchase_date)
    return
  if (gearId && gearId === before.linkedOwnedGearId) {
    updateOwnedGear([gearId], (item) => ({
      ...item,
      ...(hasPriceOf(item, old) && {
        purchase_price: next.purchase_price && roundMoney(next.purchase_price / countUnits(item)),
      }),
      ...(item.purchase_date === old.purchase_date && { purchase_date: next.purchase_date }),
      ...(hasMoved && { companyId: next.companyId }),
    }))
  }
  if (assetId && assetId === before.linkedAssetId && after.autoSource !== 'afa') {
    updateRecord(fixedAssets, assetId, (asset) => ({
      ...asset,
      ...(asset.acquisitionCost === old.purchase_price && { acquisitionCost: next.purchase_price }),
      ...(asset.acquisitionDate === old.purchase_date && { acquisitionDate: next.purchase_date }),
      ...(hasMoved && next.companyId && { companyId: next.companyId }),
    }))
  }
}
