import { actingUid } from '@/data/auth'
import { type AfaPostingRow, buildAfaExpenses, joinPostedParts, missingAfaCategories } from '@/data/billing'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import { type Expense, expenses } from '@/data/records/expenses'
import { permitRemoval } from '@/data/records/guards/removalPermits'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { stableId } from '@/shared/utils/stableId'
import { belongsToActive, stampActive } from '../companies/scopeNow'
import { addRecord, getRecord, inOneStep, removeRecord } from '../records'
import { noteOnGear } from './editAssets'

/** Final at once: drafts count in no report. Its times are those of the year, so that two devices write the same. */
function finalOf(expense: Expense): Expense {
  const at = `${expense.occurredAt}T12:00:00.000Z`
  const event = { id: stableId(`${expense.id} posted`), status: 'final' as const, at, byUid: expense.uid }
  return { ...stampActive(expense), status: 'final', createdAt: at, statusEvents: [event] }
}

/** Whether a posting still has the right amount. Its text and category may have been changed since. */
const isStillRight = ({ deleted, status = 'draft', amountOriginal }: Expense, { amount }: AfaPostingRow) =>
  !deleted && status !== 'draft' && amountOriginal === amount

export interface AfaPlan {
  /** What is posted now, and no longer holds. */
  gone: readonly Expense[]
  /** What has to be posted, since it is missing or was wrong. */
  due: readonly AfaPostingRow[]
  /** Everything that is posted for the year. */
  posted: readonly Expense[]
  missing: ReturnType<typeof missingAfaCategories>
}

interface Books {
  expenses: readonly Expense[]
  categories: readonly ExpenseCategory[]
}

/** What has to change in the open books so that they hold the depreciation of a year. */
export function planAfa(year: number, rows: readonly AfaPostingRow[], books: Books): AfaPlan {
  const before = books.expenses.filter(
    (expense) => expense.autoSource === 'afa' && expense.afaTaxYear === year && belongsToActive(expense),
  )
  const posted = before.filter(({ deleted }) => !deleted)
  const wanted = new Map(joinPostedParts(rows, posted).map((row) => [row.id, row]))
  const gone = before.filter((expense) => {
    const row = wanted.get(expense.linkedAssetId ?? expense.linkedGearItemId ?? '')
    if (!row || !isStillRight(expense, row)) return true
    wanted.delete(row.id)
    return false
  })
  const missing = missingAfaCategories([...wanted.values()], books.categories)
  const due = [...wanted.values()].filter(
    ({ euerLine }) => !missing.some((category) => category.euerLine === euerLine),
  )
  return { gone, due, posted, missing }
}

export const writeAfa = (
  year: number,
  due: readonly AfaPostingRow[],
  categories: readonly ExpenseCategory[],
): Expense[] =>
  buildAfaExpenses(due, { categories, currentUid: actingUid(), taxYear: year }).expenses.map(finalOf)

interface Exchange {
  gone: readonly Expense[]
  next: readonly Expense[]
}

/**
 * Exchanges closed expenses, which no edit changes. With both sides swapped, it takes that back. The books note what
 * they need of the `gear` behind them: a year that is posted has to stand when its item is deleted for good.
 */
export function postAfa({ gone, next }: Exchange, gear: readonly OwnedGearItem[] = []): void {
  inOneStep(() => {
    const posted = new Set(next.map(({ linkedGearItemId }) => linkedGearItemId))
    for (const item of gear) {
      if (posted.has(item.id)) noteOnGear(item, {})
    }
    const ids = new Set([...gone, ...next].map(({ id }) => id).filter((id) => getRecord(expenses, id)))
    permitRemoval(expenses.key, [...ids])
    for (const id of ids) removeRecord(expenses, id)
    for (const expense of next) addRecord(expenses, expense)
  })
}
