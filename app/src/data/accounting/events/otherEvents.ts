import { roundMoney } from '@common/money'
import { inputTaxKeyOf, isInputTaxRate, previewDisposal } from '@/data/billing'
import { isSmallOn } from '@/data/companies'
import type { TaxBooks, TaxEvent } from './taxEvent'

/** Own entries of the till. What it only reflects counts with its invoice or expense. */
export function* cashEvents({
  cashBookEntries = [],
  expenseCategories,
  ...status
}: TaxBooks): Generator<TaxEvent> {
  const categories = new Map(expenseCategories.map((category) => [category.id, category]))
  for (const entry of cashBookEntries) {
    const { id, type, sourceType, amountGross, direction, vatRate, entryDate, belegNr, categoryId } = entry
    if (sourceType !== 'native' || (type !== 'income' && type !== 'expense')) continue
    const category = categories.get(categoryId ?? '')
    const ustvaKey = inputTaxKeyOf(category)
    const gross = direction === (type === 'income' ? 'in' : 'out') ? amountGross : 0 - amountGross
    const isInputTax = ustvaKey !== null && isInputTaxRate(vatRate ?? 0, entryDate, status.country)
    const isTaxed = !isSmallOn(status, entryDate) && (type === 'income' || isInputTax)
    const vat = isTaxed ? (entry.vatAmount ?? 0) : 0
    yield {
      day: entryDate,
      source: { kind: 'cash', id },
      reference: String(belegNr),
      category,
      net: roundMoney(gross - vat),
      vat,
      rate: vatRate ?? 0,
      ...(type === 'income' ? { type, treatment: 'standard' } : { type: 'cost', ustvaKey }),
    }
  }
}

/** All that has left the business, with what it was still worth. */
export const disposalsOf = ({ assets = [] }: Pick<TaxBooks, 'assets'>) =>
  assets.flatMap((asset) => (asset.item.disposal && previewDisposal(asset, asset.item.disposal)) ?? [])

/** What sold assets brought without an invoice. Their book values, and what owners took, come from `disposalEuerContributions`. */
export function* disposalEvents({ assets, ...status }: TaxBooks): Generator<TaxEvent> {
  for (const row of disposalsOf({ assets })) {
    if (row.reason !== 'sold' || !row.proceedsNet || row.isInvoiced) continue
    const rate = isSmallOn(status, row.date) ? 0 : row.vatRate
    yield {
      day: row.date,
      source: { kind: 'disposal', id: row.id },
      reference: row.name,
      type: 'income',
      net: row.proceedsNet,
      vat: roundMoney((row.proceedsNet * rate) / 100),
      rate,
      treatment: 'standard',
    }
  }
}
