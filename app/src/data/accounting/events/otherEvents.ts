import { roundMoney } from '@common/money'
import { previewDisposal } from '@/data/billing'
import type { TaxBooks, TaxEvent } from './taxEvent'

/** Own entries of the till. What it only reflects counts with its invoice or expense. */
export function* cashEvents({
  cashBookEntries = [],
  expenseCategories,
  isSmallBusiness,
}: TaxBooks): Generator<TaxEvent> {
  const categories = new Map(expenseCategories.map((category) => [category.id, category]))
  for (const entry of cashBookEntries) {
    const { id, type, sourceType, amountGross, direction, vatRate, entryDate, belegNr, categoryId } = entry
    if (sourceType !== 'native' || (type !== 'income' && type !== 'expense')) continue
    const category = categories.get(categoryId ?? '')
    const ustvaKey = category?.ustvaKey === undefined ? '66' : category.ustvaKey
    const gross = direction === (type === 'income' ? 'in' : 'out') ? amountGross : 0 - amountGross
    const isTaxed = !isSmallBusiness && (type === 'income' || ustvaKey !== null)
    const vat = isTaxed ? (entry.vatAmount ?? 0) : 0
    yield {
      ...{ day: entryDate, source: { kind: 'cash', id }, reference: String(belegNr), category },
      ...{ net: roundMoney(gross - vat), vat, rate: vatRate ?? 0 },
      ...(type === 'income' ? { type, treatment: 'standard' } : { type: 'cost', ustvaKey }),
    }
  }
}

/** What sold assets brought. Their book values, and what owners took, come from `disposalEuerContributions`. */
export function* disposalEvents({ assets = [], isSmallBusiness }: TaxBooks): Generator<TaxEvent> {
  for (const asset of assets) {
    const { disposal } = asset.item
    const row = disposal?.reason === 'sold' ? previewDisposal(asset, disposal) : undefined
    if (!row?.proceedsNet) continue
    const rate = isSmallBusiness ? 0 : row.vatRate
    yield {
      ...{ day: row.date, source: { kind: 'disposal', id: row.id }, reference: row.name, type: 'income' },
      ...{
        net: row.proceedsNet,
        vat: roundMoney((row.proceedsNet * rate) / 100),
        rate,
        treatment: 'standard',
      },
    }
  }
}
