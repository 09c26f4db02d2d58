/*
 * Works out what the disposals of a year brought in and what value went with them, then spreads
 * this over the codes of the tax form. Register rows go through disposalsForYear, and its result
 * feeds disposalEuerContributions. previewDisposal takes the same path for a single asset, so a
 * preview agrees with what is booked later.
 */
import { roundMoney } from '@common/money'
import type { AssetDisposal } from '@/data/records/fixedAssets'
import { yearOfDay } from '../afa/unitAfa'
import { type AssetRegisterRow, registerRowOf } from './assetRegister'
import type { AssetInBooks } from './assetsInBooks'

export interface DisposalRow {
  id: string
  name: string
  assetClass: string
  reason: AssetDisposal['reason']
  date: string
  proceedsNet: number
  vatRate: number
  /** Whether the proceeds are in the books with an invoice. */
  isInvoiced?: boolean
  /** What the asset was still worth when it left. */
  restbuchwert: number
  gainLoss: number
}

/**
 * Missing and negative values count as 0.
 */
const amountOf = (value: number | null | undefined) => Math.max(0, roundMoney(value ?? 0))

export const disposalsForYear = (rows: readonly AssetRegisterRow[], year: number): DisposalRow[] =>
  rows.flatMap(({ id, name, assetClass, disposal, restbuchwertAtDisposal }) => {
    if (!disposal || yearOfDay(disposal.date) !== year) return []
    const { reason, date } = disposal
    const isSold = reason === 'sold'
    const proceedsNet = isSold ? amountOf(disposal.proceedsNet) : 0
    const restbuchwert = amountOf(restbuchwertAtDisposal)
    // Sold for 1200 with 1000 left gives 200, scrapped gives -1000. Private use stays at 0, since
    // the value taken out is booked as income against the same loss of value.
    const gainLoss = reason === 'withdrawn_private' ? 0 : roundMoney(proceedsNet - restbuchwert)
    const vatRate = isSold ? (disposal.vatRate ?? 0) : 0
    const row = { id, name, assetClass, reason, date, proceedsNet, vatRate, restbuchwert, gainLoss }
    return [isSold && disposal.isInvoiced ? { ...row, isInvoiced: true } : row]
  })

/** What would come of a disposal, before it is noted. */
export const previewDisposal = (asset: AssetInBooks, disposal: AssetDisposal): DisposalRow | undefined => {
  const year = yearOfDay(disposal.date)
  // Puts the disposal on copies, so the asset in the books stays as it was.
  return disposalsForYear([registerRowOf({ ...asset, item: { ...asset.item, disposal } }, year)], year)[0]
}

/** What the tax form gets: proceeds, what its owner took, and the value that went. */
export function disposalEuerContributions(disposals: readonly DisposalRow[], year: number) {
  const codes = { 'BMF-15': 0, 'BMF-13': 0, 'BMF-31': 0 }
  const idsByCode: Record<keyof typeof codes, string[]> = { 'BMF-15': [], 'BMF-13': [], 'BMF-31': [] }
  const add = (code: keyof typeof codes, amount: number, id: string) => {
    // Without an amount the id is not listed either, so idsByCode names just those assets that
    // changed a code.
    if (!amount) return
    codes[code] = roundMoney(codes[code] + amount)
    idsByCode[code].push(id)
  }
  for (const { id, date, reason, proceedsNet, restbuchwert, isInvoiced } of disposals) {
    if (yearOfDay(date) !== year) continue
    const value = amountOf(restbuchwert)
    // Proceeds with an invoice are left out, or they would count twice. The value that went is
    // booked below in either case.
    if (reason === 'withdrawn_private') add('BMF-13', value, id)
    else if (reason === 'sold' && !isInvoiced) add('BMF-15', amountOf(proceedsNet), id)
    add('BMF-31', -value, id)
  }
  return { codes, idsByCode }
}
