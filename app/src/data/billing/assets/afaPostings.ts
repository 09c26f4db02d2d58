import { roundMoney } from '@common/money'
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
  /** The item to which these units belonged until they were lost or broken. */
  partOf?: string | undefined
}

export function collectAfaPostingRows(
  ownedGear: readonly OwnedGearItem[],
  fixedAssets: readonly FixedAsset[],
  year: number,
): AfaPostingRow[] {
  const { assets } = assetsInBooks(ownedGear, fixedAssets)
  const wholeOf = new Map(
    ownedGear.flatMap(({ id, units_apart = [] }) => units_apart.map((part) => [part.id, id] as const)),
  )
  const isPlain = ({ source, item }: AssetInBooks) => source === 'gear' && !item.opening && !item.disposal
  return [...assets.filter(isPlain), ...assets.filter((asset) => !isPlain(asset))].map(
    ({ id, name, source, item }) => {
      const { amount, euerLine } = computeAssetAfaForYear(item, year)
      return { id, name, amount, euerLine, source, partOf: wholeOf.get(id) }
    },
  )
}

/** Halves of an odd amount are rounded each. */
const isAbout = (one = 0, other = 0) => Math.abs(one - other) < 0.02

/**
 * The rows of a year as they were posted: units that became an item of their own after that are still in the amount of
 * the others, and would count twice.
 */
export function joinPostedParts(
  rows: readonly AfaPostingRow[],
  posted: readonly Expense[],
): readonly AfaPostingRow[] {
  const postedFor = new Map(posted.map((expense) => [expense.linkedGearItemId, expense.amountOriginal]))
  const wasPostedWith = ({ id, partOf }: AfaPostingRow, whole: AfaPostingRow) =>
    partOf === whole.id && !postedFor.has(id)
  const joined = new Set<AfaPostingRow>()
  const wholes = rows.map((row) => {
    const amount = postedFor.get(row.id)
    const parts = rows.filter((part) => wasPostedWith(part, row))
    if (amount === undefined || !parts.length || isAbout(amount, row.amount)) return row
    for (const part of parts) joined.add(part)
    const sum = roundMoney(parts.reduce((total, part) => total + part.amount, row.amount))
    return { ...row, amount: isAbout(amount, sum) ? amount : sum }
  })
  return wholes.filter((_, index) => !joined.has(rows[index] as AfaPostingRow))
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
