import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import { isSmallOn } from '@/data/companies'
import { compareTexts } from '@/shared/utils/compareTexts'
import { isWithin, readVatEvents, type TaxBooks, type TaxEvent } from '../../events'
import { type VatLine, vatFormOf } from '../forms'
import { periodDays, type TaxPeriod } from '../taxPeriod'

/** What one receipt gives to a row. */
export interface UstvaEntry extends Pick<TaxEvent, 'source' | 'day' | 'reference'> {
  base: number
  tax: number
}

export interface UstvaRow extends VatLine {
  /** The taxed amount in whole euros; null where the form asks for the tax alone. */
  base: number | null
  tax: number
  entries: readonly UstvaEntry[]
}

export interface UstvaSummary {
  /** False for small businesses that owe no VAT for others. */
  applicable: boolean
  period: TaxPeriod
  rows: readonly UstvaRow[]
  /** What has to be paid; below 0 it comes back. */
  total: number
}

type Part = [kz: string, base: number, tax: number]

function saleParts({ treatment, supply, rate, net, vat, isFee }: TaxEvent): Part[] {
  if (isFee) return []
  if (treatment === 'reverse_charge') return [[supply === 'goods' ? '41' : '21', net, 0]]
  if (treatment === 'outside_eu') return [[supply === 'goods' ? '43' : '45', net, 0]]
  if (treatment !== 'standard' || !rate) return []
  return [[rate === 19 ? '81' : rate === 7 ? '86' : '35', net, vat]]
}

/** What a buyer owes under § 13b is deducted as well: the return names both. */
function purchaseParts({ ustvaKey, net, vat, owedVat }: TaxEvent, isSmallBusiness: boolean): Part[] {
  if (owedVat === undefined) return vat ? [['66', 0, vat]] : []
  const kz = ustvaKey?.startsWith('46') ? '46' : '84'
  return [[kz, net, owedVat], ...(isSmallBusiness ? [] : [['67', 0, owedVat] as Part])]
}

/** The VAT return of a month, a quarter or a year. */
export function buildUstvaSummary(period: TaxPeriod, books: TaxBooks): UstvaSummary {
  const range = periodDays(period)
  const parts = readVatEvents(books)
    .filter(isWithin(range))
    .flatMap((event) => {
      const { type, source, day, reference } = event
      const found = type === 'income' ? saleParts(event) : purchaseParts(event, isSmallOn(books, day))
      return found.map(([kz, base, tax]) => ({ kz, entry: { source, day, reference, base, tax } }))
    })
  const entries = groupBy(parts, ({ kz }) => kz)
  const rows = vatFormOf(period.year).lines.flatMap((line): UstvaRow[] => {
    const list = (entries.get(line.kz) ?? []).map(({ entry }) => entry)
    if (!list.length) return []
    list.sort((one, other) => compareTexts(one.day, other.day))
    const base = Math.trunc(roundMoney(list.reduce((sum, entry) => sum + entry.base, 0))) || 0
    const tax = roundMoney(list.reduce((sum, entry) => sum + entry.tax, 0))
    return [{ ...line, base: line.effect === 'deducted' ? null : base, tax, entries: list }]
  })
  const signs = { owed: 1, deducted: -1, none: 0 }
  const total = roundMoney(rows.reduce((sum, { effect, tax }) => sum + signs[effect] * tax, 0))
  return { applicable: !isSmallOn(books, range.to) || rows.length > 0, period, rows, total }
}
