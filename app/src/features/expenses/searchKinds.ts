/*
 * Makes expenses findable in the search and turns each hit into a link to its page. The matcher
 * says which fields count and how much, and the one entry of searchKinds joins it to the records
 * and to the look of a result.
 */
import { Receipt } from 'lucide-react'
import { amountField, fieldMatcher, searchKind } from '@/core/search'
import { type Expense, expenses } from '@/data/records/expenses'
import { formatDate } from '@/shared/utils/dates'

/**
 * A hit in the vendor weighs more than one in the receipt number. The euro amount is used only
 * where the original one is null or undefined, so an original amount of 0 stays.
 */
const matchExpense = fieldMatcher((expense: Expense) => [
  { key: 'vendor', value: expense.vendor, weight: 2 },
  { key: 'number', value: expense.receiptNumber, weight: 1.5 },
  amountField(expense.amountOriginal ?? expense.amountEur, expense.currencyOriginal),
  { key: 'details', value: expense.description },
  { key: 'tags', value: expense.tags?.join(', ') },
])

export const searchKinds = [
  searchKind<Expense>({
    id: 'expense',
    title: (t) => t('expenses.title', 'Expenses'),
    icon: Receipt,
    order: 78,
    page: '/accounting/expenses',
    records: expenses,
    // Deleted expenses can still be among the records, so they are dropped here by giving no
    // entries.
    entriesOf: (expense) => (expense.deleted ? [] : [expense]),
    match: matchExpense,
    fieldNames: (t) => ({
      vendor: t('expenses.field.vendor', 'Vendor'),
      number: t('search.matchField.number', 'Number'),
    }),
    // An empty vendor falls through to the description and then to a general word. The id is
    // encoded to stay one segment of the path: "a/b" becomes "a%2Fb".
    toResult: ({ id, vendor, description, occurredAt }, { t }) => ({
      id,
      name: vendor || description || t('accounting.detail.title', 'Expense'),
      to: `/accounting/expenses/${encodeURIComponent(id)}`,
      place: formatDate(occurredAt),
      date: occurredAt,
    }),
  }),
]
