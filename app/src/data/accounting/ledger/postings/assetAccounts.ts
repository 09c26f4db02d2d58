/*
 * Picks the ledger account on which an asset stands, by low value first and by class second.
 */
import { writeOffMinimum } from '@common/money'
import { type AssetInBooks, afaInputsFromGear } from '@/data/billing'
import { accounts } from '../../chart/accounts'

const byClass: Readonly<Record<string, string>> = {
  equipment: '0440',
  vehicle: '0520',
  software: '0135',
  other: '0690',
}
const lowValue = '0670'

/** Where an asset stands in the books, from its purchase until it leaves. */
export function assetAccountOf(asset: Pick<AssetInBooks, 'assetClass' | 'item'> | undefined): string {
  if (!asset) return accounts.fixedAssets
  // An asset with an opening never counts as low value here; for others the base must lie below
  // writeOffMinimum, not on it.
  const isLowValue = !asset.item.opening && afaInputsFromGear(asset.item).base < writeOffMinimum
  return isLowValue ? lowValue : (byClass[asset.assetClass] ?? accounts.fixedAssets)
}
