/*
 * Translates between a stored asset and the values of its form, and works out what a bought thing
 * cost. Values start from valuesOf, which fills every gap with a default, and go back through
 * fieldsOf, which leaves out cost, date and life.
 */
import { roundMoney } from '@common/money'
import { inputTaxOf } from '@/data/billing'
import { isSmallOn, type VatStatus } from '@/data/companies'
import type { Expense } from '@/data/records/expenses'
import type { AssetClass, FixedAsset } from '@/data/records/fixedAssets'

const thisYear = () => new Date().getFullYear()

/**
 * An amount nobody has entered stays null here, so the form can tell it from a real 0.
 */
export const valuesOf = (asset: Partial<FixedAsset>, purchaseId: string | null) => ({
  id: asset.id,
  name: asset.name ?? '',
  assetClass: asset.assetClass ?? ('equipment' as AssetClass),
  cost: asset.acquisitionCost ?? null,
  date: asset.acquisitionDate ?? '',
  life: asset.usefulLifeYears ?? 5,
  notes: asset.notes ?? '',
  purchaseId,
  isAdopted: Boolean(asset.opening),
  asOfYear: asset.opening?.asOfYear ?? thisYear(),
  restbuchwert: asset.opening?.restbuchwert ?? null,
  accumulatedAfa: asset.opening?.accumulatedAfa ?? null,
})
type Values = ReturnType<typeof valuesOf>

/**
 * Without adoption the opening is null, whatever the form still holds of it. With it, an amount
 * left empty is saved as 0.
 */
export const fieldsOf = (values: Values) => ({
  name: values.name.trim(),
  assetClass: values.assetClass,
  notes: values.notes.trim() || undefined,
  opening: values.isAdopted
    ? {
        asOfYear: values.asOfYear,
        restbuchwert: values.restbuchwert ?? 0,
        accumulatedAfa: values.accumulatedAfa ?? 0,
      }
    : null,
})

/** The cost of an asset as it is depreciated: without VAT, except for small businesses. */
export function costOf(expense: Expense, status: VatStatus): number {
  const { amountEur = 0, occurredAt = '' } = expense
  // The status is asked for the day of the receipt, as a business may be small in one year and not
  // in another.
  return isSmallOn(status, occurredAt)
    ? amountEur
    : roundMoney(amountEur - inputTaxOf(expense, status.country))
}
