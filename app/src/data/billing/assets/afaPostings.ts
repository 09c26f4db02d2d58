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

function categoryOf(line: EuerLine, categories: readonly ExpenseCategory[]): ExpenseCategory | undefined {
  const fitting = categories.filter(({ euerLine }) => euerLine === line)
  return fitting.find(({ code }) => code === codes[line]) ?? fitting[0]
}

/** Lines of the tax form that no category stands for, with the code that it should have. */
export const missingAfaCategories = (
  rows: readonly AfaPostingRow[],
  categories: readonly ExpenseCategory[],
) =>
  [...new Set(rows.flatMap(({ amount, euerLine }) => (amount > 0 ? euerLine : [])))]
    .filter((euerLine) => !categoryOf(euerLine, categories))
    .map((euerLine) => ({ euerLine, code: codes[euerLine] }))

interface PostingContext extends Pick<ExpenseContext, 'currentUid'> {
  categories: readonly ExpenseCategory[]
  taxYear: number
}

/** Their ids follow from asset and year: two devices that post the same year write the same expenses. */
export function buildAfaExpenses(
  rows: readonly AfaPostingRow[],
  { categories, currentUid, taxYear }: PostingContext,
) {
  const expenses = rows.flatMap(({ id, name, amount, euerLine, source }): Expense[] => {
    const category = amount > 0 && categoryOf(euerLine, categories)
    if (!category) return []
    const seed: ExpenseSeed = {
      amountOriginal: amount,
      currencyOriginal: 'EUR',
      fxRate: 1,
      taxRate: 0,
      occurredAt: `${taxYear}-12-31`,
      categoryId: category.id,
      description: `AfA ${taxYear}: ${name}`,
      ...(source === 'gear' ? { linkedGearItemId: id } : { linkedAssetId: id }),
      autoSource: 'afa',
      afaTaxYear: taxYear,
    }
    return [{ ...buildExpense(seed, { currentUid }), id: stableId(`AfA ${taxYear} ${id}`) }]
  })
  return { expenses, missing: missingAfaCategories(rows, categories) }
}
