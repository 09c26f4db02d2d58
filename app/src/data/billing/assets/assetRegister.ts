/*
 * Turns the assets in the books into rows of figures for one year and adds those rows up.
 * buildAssetRegister gets the assets from assetsInBooks and has registerRowOf work out each one;
 * its rows still hold what comes later and what left earlier. inBooksOf therefore has to narrow
 * them before assetRegisterTotals gives sums that hold for the year.
 */
import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import type { AssetDisposal, FixedAsset } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { afaInputsFromGear } from '../afa/afaItem'
import { type AssetAfa, computeAssetAfaForYear, scheduleOfItem } from '../afa/bookValueSchedule'
import { yearOfDay } from '../afa/unitAfa'
import { type AssetInBooks, assetsInBooks } from './assetsInBooks'

export interface AssetRegisterRow extends Omit<AssetInBooks, 'item'> {
  /** The cost of all units; once the first has come, of those that were there by then. */
  acquisitionCost: number
  acquisitionDate: string | null
  usefulLifeYears: number | null
  method: AssetAfa['method']
  currentYearAfa: number
  accumulatedAfa: number
  restbuchwert: number
  status: AssetAfa['status']
  disposal: AssetDisposal | null
  /** The book value in the year in which the asset left the business. */
  restbuchwertAtDisposal: number | null
}

export function registerRowOf({ item, ...own }: AssetInBooks, year: number): AssetRegisterRow {
  const { base, usefulLifeYears, quantity, dates } = afaInputsFromGear(item)
  // Built once and handed on, so that the yearly amount and the running values below come from the
  // same schedule.
  const schedule = scheduleOfItem(item)
  const { amount, method, status, restbuchwertAtDisposal } = computeAssetAfaForYear(item, year, schedule)
  // Relies on rows in ascending order of year. After the last row its values go on; before the
  // first one the opening values stand in, or else cost and zero.
  const last = schedule.rows.findLast((row) => row.year <= year)
  // Three units at 900, two from 2021 and one from 2022, cost 1800 in 2021 and 2700 from 2022. If
  // none has come by then, the full quantity counts.
  const units = dates.filter((date) => yearOfDay(date) <= year).length || quantity
  const acquisitionCost = roundMoney(base * units)
  return {
    ...own,
    acquisitionCost,
    acquisitionDate: dates[0]?.slice(0, 10) ?? null,
    usefulLifeYears,
    method,
    currentYearAfa: amount,
    accumulatedAfa: last?.accumulatedAfa ?? item.opening?.accumulatedAfa ?? 0,
    restbuchwert: last?.closingRBW ?? item.opening?.restbuchwert ?? acquisitionCost,
    status,
    disposal: item.disposal ?? null,
    restbuchwertAtDisposal,
  }
}

export function buildAssetRegister(
  ownedGear: readonly OwnedGearItem[],
  fixedAssets: readonly FixedAsset[],
  year: number,
) {
  const { assets, skipped } = assetsInBooks(ownedGear, fixedAssets)
  return { rows: assets.map((asset) => registerRowOf(asset, year)), skippedGearOverlays: skipped }
}

const amounts = ['acquisitionCost', 'accumulatedAfa', 'restbuchwert', 'currentYearAfa'] as const
export type AssetSums = Record<(typeof amounts)[number] | 'count', number>

function sumUp(rows: readonly AssetRegisterRow[]): AssetSums {
  const sums = {
    acquisitionCost: 0,
    accumulatedAfa: 0,
    restbuchwert: 0,
    currentYearAfa: 0,
    count: rows.length,
  }
  for (const row of rows) {
    for (const field of amounts) sums[field] += row[field]
  }
  // Rounded once at the end, which removes the floating-point residue of the additions.
  for (const field of amounts) sums[field] = roundMoney(sums[field])
  return sums
}

export function assetRegisterTotals(rows: readonly AssetRegisterRow[]) {
  const byClass = groupBy(rows, ({ assetClass }) => assetClass || 'other')
  return {
    ...sumUp(rows),
    byClass: Object.fromEntries([...byClass].map(([name, members]) => [name, sumUp(members)])),
  }
}

/** What was there in that year. Whatever left in it has no value at its end. */
export const inBooksOf = (rows: readonly AssetRegisterRow[], year: number): AssetRegisterRow[] =>
  rows.flatMap((row): AssetRegisterRow[] => {
    const left = yearOfDay(row.disposal?.date)
    if (row.status === 'not-yet' || left < year) return []
    // A copy, because the caller still reads the full register: the value at disposal stays in its
    // own field.
    return [left === year ? { ...row, restbuchwert: 0, status: 'disposed' } : row]
  })
