import { policiesOf } from '@/data/insurance'
import { countUnits, isOwnedGearDeleted, unitValues } from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import type { Translate } from '@/i18n'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'

/**
 * What can be filled in for many items, the most useful first. `perUnit` has a value for each unit; "editor" is filled
 * where there is room for it.
 */
export const missingFields = [
  { key: 'serial', kind: 'text', perUnit: true },
  { key: 'replacement_value', kind: 'amount' },
  { key: 'purchase_price', kind: 'amount' },
  { key: 'purchaseDate', kind: 'day', perUnit: true },
  { key: 'list_price_per_day', kind: 'amount' },
  { key: 'weight_kg', kind: 'weight' },
  { key: 'category_override', kind: 'category' },
  { key: 'photo_url', kind: 'editor' },
  { key: 'insurance_policies', kind: 'editor' },
  { key: 'country_of_origin', kind: 'text' },
  { key: 'hs_tariff_code', kind: 'text' },
  { key: 'asset_tag', kind: 'text' },
] as const

export type MissingField = (typeof missingFields)[number]

export function missingLabel(t: Translate, { key }: MissingField): string {
  switch (key) {
    case 'serial':
      return t('ownedGear.serialNumbers', 'Serial numbers')
    case 'purchaseDate':
      return t('ownedGear.purchaseDate', 'Purchase date')
    case 'purchase_price':
      return t('ownedGear.purchasePrice', 'Purchase price')
    case 'replacement_value':
      return t('ownedGear.replacementValue', 'Replacement value')
    case 'list_price_per_day':
      return t('ownedGear.listPriceDay', 'List price a day')
    case 'weight_kg':
      return t('ownedGear.weight', 'Weight')
    case 'category_override':
      return t('ownedGear.category', 'Category')
    case 'photo_url':
      return t('ownedGear.photo.alt', 'Photo')
    case 'insurance_policies':
      return t('ownedGear.policies', 'Insurance policy')
    case 'country_of_origin':
      return t('ownedGear.origin', 'Country of origin')
    case 'hs_tariff_code':
      return t('ownedGear.tariff', 'Tariff code')
    case 'asset_tag':
      return t('ownedGear.assetTag', 'Asset tag')
  }
}

/** Whether an item has nothing there. What its device says counts too, and so does a policy of its set. */
export function lacks(item: ListedGear, { key }: MissingField, gearSets: readonly GearSet[]): boolean {
  if (isOwnedGearDeleted(item)) return false
  if (key === 'serial' || key === 'purchaseDate') return unitValues(item, key).some((value) => !value)
  if (key === 'category_override') return !item.__category
  if (key === 'weight_kg') return !item.__weightKg
  if (key === 'insurance_policies')
    return !item.excluded_from_insurance && !policiesOf(item, countUnits(item), gearSets).length
  return !item[key]
}
