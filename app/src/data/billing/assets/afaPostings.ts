import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import type { FixedAsset } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { stableId } from '@/shared/utils/stableId'
import { computeAssetAfaForYear } from '../afa/bookValueSchedule'
import type { methodOf } from '../afa/unitAfa'
import { buildExpense, type ExpenseSeed } from '../expenses/expenseStore'
import type { ExpenseContext } from '../expenses/expenseValidation'
import { type AssetInBooks, assetsInBooks } from './assetsInBooks'

type EuerLine = ReturnType<typeof methodOf>['euerLine']

export interface AfaPostingRow {
  id: string
  name: string
  amount: number
  euerLine: EuerLine
  source: 'gear' | 'manual'
}

export function collectAfaPostingRows(
  ownedGear: readonly OwnedGearItem[],
  fixedAssets: readonly FixedAsset[],
  year: number,
): AfaPostingRow[] {
  const { assets } = assetsInBooks(ownedGear, fixedAssets)
  const isPlain = ({ source, item }: AssetInBooks) => source === 'gear' && !item.opening && !item.disposal
  return [...assets.filter(isPlain), ...assets.filter((asset) => !isPlain(asset))].map(
    ({ id, name, source, item }) => {
      const { amount, euerLine } = computeAssetAfaForYear(item, year)
      return { id, name, amount, euerLine, source }
    },
  )
}

/** The accounts that the categories of these lines have from the start. */
const codes: Readonly<Record<EuerLine, string>> = { '29': '0440', '31': '0670' }

interface PostingContext extends Pick<ExpenseContext, 'currentUid'> {
  categories: readonly ExpenseCategory[]
  taxYear: number
}

/** Their ids follow from asset and year: two devices that post the same year write the same expenses. */
export function buildAfaExpenses(
  rows: readonly AfaPostingRow[],
  { categories, currentUid, taxYear }: PostingContext,
) {
  const expenses: Expense[] = []
  const missing = new Map<EuerLine, string>()
  const categoryOf = (line: EuerLine) => {
    const fitting = categories.filter(({ euerLine }) => euerLine === line)
    return fitting.find(({ code }) => code === codes[line]) ?? fitting[0]
  }
  for (const { id, name, amount, euerLine, source } of rows) {
    if (!(amount > 0)) continue
    const category = categoryOf(euerLine)
    if (!category) {
      missing.set(euerLine, codes[euerLine])
      continue
    }
    const seed: ExpenseSeed = {
      ...{ amountOriginal: amount, currencyOriginal: 'EUR', fxRate: 1, taxRate: 0 },
      ...{ occurredAt: `${taxYear}-12-31`, categoryId: category.id, description: `AfA ${taxYear}: ${name}` },
      ...(source === 'gear' ? { linkedGearItemId: id } : { linkedAssetId: id }),
      ...{ autoSource: 'afa', afaTaxYear: taxYear },
    }
    expenses.push({ ...buildExpense(seed, { currentUid }), id: stableId(`AfA ${taxYear} ${id}`) })
  }
  return { expenses, missing: [...missing].map(([euerLine, code]) => ({ euerLine, code })) }
}
