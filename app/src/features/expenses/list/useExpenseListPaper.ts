/*
 * Turns the expenses handed in into rows for the PDF export, keeping their order, with names
 * looked up in the current language and the span of their days as the title. Missing texts become
 * empty, while a missing amount in euros is passed on as undefined.
 */
import { expenseStatusName, getCategoryName } from '@/data/billing'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { formatDateSpan } from '@/shared/utils/dates'

interface Names {
  categories: ReadonlyMap<string, ExpenseCategory>
  projects: ReadonlyMap<string, string>
}

/** Makes a PDF of what the list shows. */
export function useExpenseListPaper({ categories, projects }: Names) {
  const { t, locale } = useTranslation()
  const { exportPdf } = useDocumentExport()
  return (expenses: readonly Expense[]) => {
    // The empty array makes `flatMap` drop expenses without a day. Days are written year first, so
    // sorting them as text puts them in order of time, and the first and last are the span.
    // Without any day both ends are undefined.
    const days = expenses.flatMap(({ occurredAt }) => occurredAt || []).sort()
    const title = formatDateSpan(days[0], days.at(-1))
    void exportPdf(
      'expenseList',
      {
        title,
        expenses: expenses.map((expense) => ({
          date: expense.occurredAt ?? '',
          vendor: expense.vendor ?? '',
          about: [
            getCategoryName(categories.get(expense.categoryId ?? ''), locale),
            expense.description,
            projects.get(expense.linkedProjectId ?? ''),
          ]
            .filter(Boolean)
            .join(', '),
          status: expenseStatusName(expense.status, locale),
          amount: expense.amountOriginal ?? 0,
          currency: expense.currencyOriginal ?? 'EUR',
          amountEur: expense.amountEur,
        })),
      },
      `${t('expenses.title', 'Expenses')} ${title}`,
    )
  }
}
