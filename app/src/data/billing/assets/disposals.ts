import { roundMoney } from '@common/money'
import type { AssetDisposal, FixedAsset } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { yearOfDay } from '../afa/unitAfa'
import { type AssetRegisterRow, buildAssetRegister, registerRowOf } from './assetRegister'
import type { AssetInBooks } from './assetsInBooks'

export interface DisposalRow {
  id: string
  name: string
  assetClass: string
  reason: AssetDisposal['reason']
  date: string
  proceedsNet: number
  vatRate: number
  /** What the asset was still worth when it left. */
  restbuchwert: number
  gainLoss: number
}

const amountOf = (value: number | null | undefined) => Math.max(0, roundMoney(value ?? 0))

export const disposalsOf = (rows: readonly AssetRegisterRow[], year: number): DisposalRow[] =>
  rows.flatMap(({ id, name, assetClass, disposal, restbuchwertAtDisposal }) => {
    if (!disposal || yearOfDay(disposal.date) !== year) return []
    const { reason, date } = disposal
    const isSold = reason === 'sold'
    const proceedsNet = isSold ? amountOf(disposal.proceedsNet) : 0
    const restbuchwert = amountOf(restbuchwertAtDisposal)
    const gainLoss = reason === 'withdrawn_private' ? 0 : roundMoney(proceedsNet - restbuchwert)
    const vatRate = isSold ? (disposal.vatRate ?? 0) : 0
    return [{ id, name, assetClass, reason, date, proceedsNet, vatRate, restbuchwert, gainLoss }]
  })

export const disposalsForYear = (
  ownedGear: readonly OwnedGearItem[],
  fixedAssets: readonly FixedAsset[],
  year: number,
): DisposalRow[] => disposalsOf(buildAssetRegister(ownedGear, fixedAssets, year).rows, year)

/** What would come of a disposal, before it is noted. */
export const previewDisposal = (asset: AssetInBooks, disposal: AssetDisposal): DisposalRow | undefined => {
  const year = yearOfDay(disposal.date)
  return disposalsOf([registerRowOf({ ...asset, item: { ...asset.item, disposal } }, year)], year)[0]
}

/** What the tax form gets: proceeds, what its owner took, and the value that went. */
export function disposalEuerContributions(disposals: readonly DisposalRow[], year: number) {
  const codes = { 'BMF-15': 0, 'BMF-13': 0, 'BMF-31': 0 }
  const idsByCode: Record<keyof typeof codes, string[]> = { 'BMF-15': [], 'BMF-13': [], 'BMF-31': [] }
  const add = (code: keyof typeof codes, amount: number, id: string) => {
    if (!amount) return
    codes[code] = roundMoney(codes[code] + amount)
    idsByCode[code].push(id)
  }
  for (const { id, date, reason, proceedsNet, restbuchwert } of disposals) {
    if (yearOfDay(date) !== year) continue
    const value = amountOf(restbuchwert)
    if (reason === 'withdrawn_private') add('BMF-13', value, id)
    else if (reason === 'sold') add('BMF-15', amountOf(proceedsNet), id)
    add('BMF-31', -value, id)
  }
  return { codes, idsByCode }
}

interface TaxPeriod {
  year: number
  month?: number
  quarter?: number
}

export function disposalVatContributions(
  disposals: readonly DisposalRow[],
  period: TaxPeriod | null | undefined,
  { isKleinunternehmer = false }: { isKleinunternehmer?: boolean } = {},
) {
  const sums = { base19: 0, tax19: 0, base7: 0, tax7: 0, count: 0 }
  if (isKleinunternehmer || !period || !Number.isFinite(period.year)) return sums
  const { year, month, quarter } = period
  for (const { date, reason, proceedsNet, vatRate } of disposals) {
    const sold = Number(date.slice(5, 7))
    const isIn =
      yearOfDay(date) === year &&
      (month === undefined || month === sold) &&
      (quarter === undefined || quarter === Math.ceil(sold / 3))
    const base = amountOf(proceedsNet)
    if (!isIn || reason !== 'sold' || !base || (vatRate !== 19 && vatRate !== 7)) continue
    sums[`base${vatRate}`] = roundMoney(sums[`base${vatRate}`] + base)
    sums[`tax${vatRate}`] = roundMoney(sums[`tax${vatRate}`] + (base * vatRate) / 100)
    sums.count += 1
  }
  return sums
}
