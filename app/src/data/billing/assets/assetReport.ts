import { roundMoney } from '@common/money'
import type { FixedAsset } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { assetRegisterTotals, buildAssetRegister, inBooksOf } from './assetRegister'
import { type DisposalRow, disposalsForYear } from './disposals'

export interface AssetBooks {
  /** Deleted items too: what was sold stays in the books. */
  ownedGear: readonly OwnedGearItem[]
  fixedAssets: readonly FixedAsset[]
}

/** What screen, PDF and table say of a year. */
export function summarizeAssets({ ownedGear, fixedAssets }: AssetBooks, year: number) {
  const register = buildAssetRegister(ownedGear, fixedAssets, year)
  const rows = inBooksOf(register.rows, year)
  const disposals = disposalsForYear(register.rows, year)
  const sum = (field: 'proceedsNet' | 'restbuchwert' | 'gainLoss') =>
    disposals.reduce((total, row: DisposalRow) => roundMoney(total + row[field]), 0)
  return {
    year,
    rows,
    disposals,
    totals: assetRegisterTotals(rows),
    /** All that the books know, whenever it came or went. */
    register: register.rows,
    disposalTotals: {
      proceedsNet: sum('proceedsNet'),
      restbuchwert: sum('restbuchwert'),
      gainLoss: sum('gainLoss'),
    },
    skippedGearOverlays: register.skippedGearOverlays,
  }
}

export type AssetSummary = ReturnType<typeof summarizeAssets>
