/*
 * Describes the columns of the expense list and the cells that draw one expense in each. A cell is
 * handed nothing but the expense, so category and project names, and whether open sums are wanted,
 * reach it through the ExpenseNames context, and the search query through the context of the list.
 * Without a provider the maps are empty and whole amounts are shown.
 */
import { createContext, useContext } from 'react'
import { getCategoryName, outstandingOf } from '@/data/billing'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import { type Translate, useTranslation } from '@/i18n'
import { type ListColumn, useListContext } from '@/shared/components/ListPage'
import { Marked } from '@/shared/components/Marked'
import { formatNearDay } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'
import { ExpenseStatus } from './ExpenseStatus'
import './columns.css'

interface Names {
  categories: ReadonlyMap<string, ExpenseCategory>
  projects: ReadonlyMap<string, string>
  /** The list shows what is still owed, not whole amounts. */
  showsOpen: boolean
}

/** What rows have to know besides their own expense. */
export const ExpenseNames = createContext<Names>({
  categories: new Map(),
  projects: new Map(),
  showsOpen: false,
})

/**
 * A plain function that calls no hooks itself, which is why the translator and the year are handed
 * in. Cells that need a hook return a component, so that the hook belongs to that component and
 * not to whatever calls `cell`.
 */
export const expenseColumnsOf = (t: Translate, thisYear: string): readonly ListColumn<Expense>[] => [
  { id: 'mark', isPhoneOnly: true, onPhone: 'start', cell: (expense) => <ExpenseStatus expense={expense} /> },
  {
    id: 'date',
    label: t('expenses.field.date', 'Date'),
    width: 76,
    isNumber: true,
    onPhone: 'below',
    cell: ({ occurredAt }) => formatNearDay(occurredAt, thisYear),
  },
  {
    id: 'vendor',
    label: t('expenses.field.vendor', 'Vendor'),
    onPhone: 'name',
    // With `||` a blank vendor is treated like a missing one; `??` would leave the cell blank.
    cell: ({ vendor, description }) => vendor || <NoVendor about={description} />,
  },
  {
    id: 'category',
    label: t('expenses.field.category', 'Category'),
    cell: (expense) => <CategoryName expense={expense} />,
  },
  {
    id: 'description',
    label: t('expenses.field.description', 'What for'),
    from: 960,
    cell: ({ description = '' }) => description,
  },
  { id: 'about', isPhoneOnly: true, onPhone: 'detail', cell: (expense) => <About expense={expense} /> },
  {
    id: 'project',
    label: t('expenses.field.project', 'Project'),
    from: 780,
    cell: (expense) => <ProjectName expense={expense} />,
  },
  {
    id: 'state',
    label: t('expenses.list.status', 'Status'),
    width: 140,
    from: 560,
    cell: (expense) => <ExpenseStatus expense={expense} />,
  },
  {
    id: 'amount',
    label: t('expenses.list.amount', 'Amount €'),
    width: 104,
    isNumber: true,
    onPhone: 'end',
    cell: (expense) => <Amount expense={expense} />,
  },
]

/** Where the list has no room for what an expense was for, that names it. */
function NoVendor({ about }: { about: string | undefined }) {
  const { t } = useTranslation()
  const { query } = useListContext()
  return (
    <span className="clip expense-no-vendor">
      {about && (
        <b>
          <Marked text={about} query={query} />
        </b>
      )}
      <span className="muted">{t('expenses.list.unnamed', 'No vendor yet')}</span>
    </span>
  )
}

/**
 * Both hooks run on every call, so callers have to call this unconditionally while rendering, as
 * About does by putting it before its `||`.
 */
function useCategoryName({ categoryId = '' }: Expense): string {
  const { locale } = useTranslation()
  return getCategoryName(useContext(ExpenseNames).categories.get(categoryId), locale)
}

function CategoryName({ expense }: { expense: Expense }) {
  return <span className="clip">{useCategoryName(expense)}</span>
}

/** Phones have one place for what an expense was for, and no column heads. */
function About({ expense }: { expense: Expense }) {
  // The category goes first. The description steps in only where there is a vendor, because
  // without one NoVendor already shows it in the place of the name and it would stand there twice.
  return <span className="clip">{useCategoryName(expense) || (expense.vendor && expense.description)}</span>
}

function ProjectName({ expense: { linkedProjectId } }: { expense: Expense }) {
  return <span className="clip">{useContext(ExpenseNames).projects.get(linkedProjectId ?? '')}</span>
}

function Amount({ expense }: { expense: Expense }) {
  const { locale } = useTranslation()
  const { showsOpen } = useContext(ExpenseNames)
  const { amountEur, amountOriginal, currencyOriginal = 'EUR' } = expense
  // Tests for undefined and not for falsy values, so that a sum of 0 is still shown. A known
  // amount in euros wins; without one the original amount stands with its currency, even where the
  // list shows open sums, and with neither the cell stays empty.
  if (amountEur !== undefined)
    return <b>{formatSum(showsOpen ? outstandingOf(expense) : amountEur, locale)}</b>
  if (amountOriginal === undefined) return null
  return (
    <b>
      {formatSum(amountOriginal, locale)} <small>{currencyOriginal}</small>
    </b>
  )
}
