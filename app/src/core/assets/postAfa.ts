import { actingUid } from '@/data/auth'
import { type AfaPostingRow, buildAfaExpenses } from '@/data/billing'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import { type Expense, expenses } from '@/data/records/expenses'
import { permitRemoval } from '@/data/records/guards/removalPermits'
import { stableId } from '@/shared/utils/stableId'
import { belongsToActive, stampActive } from '../companies/scopeNow'
import { addRecord, getRecord, inOneStep, removeRecord } from '../records'

/** Final at once: drafts count in no report. Its times are those of the year, so that two devices write the same. */
function finalOf(expense: Expense): Expense {
  const at = `${expense.occurredAt}T12:00:00.000Z`
  const event = { id: stableId(`${expense.id} posted`), status: 'final' as const, at, byUid: expense.uid }
  return { ...stampActive(expense), status: 'final', createdAt: at, statusEvents: [event] }
}

const shown = ['deleted', 'status', 'amountOriginal', 'categoryId', 'description'] as const
const isSame = (one: Expense, other: Expense) => shown.every((field) => one[field] === other[field])

export interface AfaPlan {
  /** What is posted now, and no longer holds. */
  gone: readonly Expense[]
  next: readonly Expense[]
  /** All that stands there for the year. */
  posted: readonly Expense[]
  /** Lines of the tax form that no category stands for, with the code that it should have. */
  missing: ReturnType<typeof buildAfaExpenses>['missing']
}

interface Books {
  expenses: readonly Expense[]
  categories: readonly ExpenseCategory[]
}

/** What has to change in the open books so that they hold the depreciation of a year. Without rows, all of it goes. */
export function planAfa(year: number, rows: readonly AfaPostingRow[], books: Books): AfaPlan {
  const context = { categories: books.categories, currentUid: actingUid(), taxYear: year }
  const { expenses: built, missing } = buildAfaExpenses(rows, context)
  const wanted = new Map(built.map((expense) => [expense.id, finalOf(expense)]))
  const before = books.expenses.filter(
    (expense) => expense.autoSource === 'afa' && expense.afaTaxYear === year && belongsToActive(expense),
  )
  const gone = before.filter((expense) => {
    const next = wanted.get(expense.id)
    if (!next || !isSame(expense, next)) return true
    wanted.delete(expense.id)
    return false
  })
  return { gone, next: [...wanted.values()], posted: before.filter(({ deleted }) => !deleted), missing }
}

/** Exchanges closed expenses, which no edit changes. With both sides swapped, it takes that back. */
export function postAfa({ gone, next }: Pick<AfaPlan, 'gone' | 'next'>): void {
  inOneStep(() => {
    const ids = new Set([...gone, ...next].map(({ id }) => id).filter((id) => getRecord(expenses, id)))
    permitRemoval(expenses.key, [...ids])
    for (const id of ids) removeRecord(expenses, id)
    for (const expense of next) addRecord(expenses, expense)
  })
}
