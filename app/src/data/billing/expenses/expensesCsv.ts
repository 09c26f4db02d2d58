/*
 * Turns expenses into CSV text whose separator and number format follow the locale. Names of
 * categories and projects are looked up in maps built once per export, so each row costs only
 * lookups. What is missing or unknown becomes an empty cell, except that a missing status counts
 * as draft.
 */
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense, ExpenseStatus } from '@/data/records/expenses'
import { buildCsv, spreadsheetForm } from '@/shared/utils/io/buildCsv'
import { isNumber } from '@/shared/utils/plain'
import { getCategoryName } from '../categories/expenseCategories'
import { expenseStatusName } from './expenseStatus'

/**
 * The order here must match that of the cells in each row, since nothing else ties a value to its
 * column.
 */
const header = [
  'date',
  'vendor',
  'category',
  'project',
  'currency',
  'amountOriginal',
  'amountEur',
  'taxRate',
  'status',
  'kind',
  'description',
  'receiptNumber',
]
/**
 * A missing amount stays empty, so it can't be mistaken for 0.00.
 */
const money = (amount: unknown) => (isNumber(amount) ? amount.toFixed(2) : '')

interface CsvOptions {
  categories: readonly ExpenseCategory[]
  projects: readonly { id: string; name?: string }[]
  locale: string
  /**
   * A label given here wins over the localized name of that status; the others fall back to it.
   */
  statusLabels?: Partial<Record<ExpenseStatus, string>>
}

/** A table of expenses for spreadsheets, with the mark by which they read umlauts. */
export function expensesToCsv(
  expenses: readonly Expense[],
  { categories, projects, locale, statusLabels = {} }: CsvOptions,
): string {
  const { separator, figure } = spreadsheetForm(locale)
  const categoryNames = new Map(
    categories.map((category) => [category.id, getCategoryName(category, locale)]),
  )
  const projectNames = new Map(projects.map(({ id, name }) => [id, name]))
  const rows = expenses.map((expense) => {
    const { status = 'draft', taxRate } = expense
    // Cutting the date to ten characters leaves 2024-05-01 of 2024-05-01T09:30.
    return [
      (expense.occurredAt ?? '').slice(0, 10),
      expense.vendor ?? '',
      categoryNames.get(expense.categoryId ?? '') ?? '',
      projectNames.get(expense.linkedProjectId ?? '') ?? '',
      expense.currencyOriginal ?? '',
      figure(money(expense.amountOriginal)),
      figure(money(expense.amountEur)),
      isNumber(taxRate) ? figure(taxRate) : '',
      statusLabels[status] ?? expenseStatusName(status, locale),
      expense.kind ?? '',
      expense.description ?? '',
      expense.receiptNumber ?? '',
    ]
  })
  return `\uFEFF${buildCsv(header, rows, { separator })}`
}
