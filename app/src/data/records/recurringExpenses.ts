import { type InState, recordList } from '../recordKind'

/** What each new draft begins with. */
export interface RecurringExpenseSeed {
  /** Gross amount, in its own currency. */
  amountOriginal?: number
  currencyOriginal?: string
  fxRate?: number
  taxRate?: number
  vendor?: string
  vendorAddress?: unknown
  description?: string
  categoryId?: string
  linkedProjectId?: string
  /** A receipt that all drafts share: a file of `data/receipts`. */
  attachment?: { url: string; mimeType?: string; bytes?: number; sha256?: string }
}

/** Rent, subscriptions and the like: on each due day a draft of an expense is made. */
export interface RecurringExpenseSchedule {
  id: string
  companyId?: string | null
  templateSeed?: RecurringExpenseSeed
  cadence?: 'monthly' | 'quarterly' | 'yearly' | 'custom'
  /** Months between two drafts, for "custom". */
  intervalMonths?: number
  /** "YYYY-MM-DD", like all days here. */
  startDate?: string
  endDate?: string | null
  maxOccurrences?: number | null
  /** How many drafts were made so far. */
  occurrenceCount?: number
  nextRunDate?: string
  /** False pauses the schedule. */
  isActive?: boolean
  generatedExpenseIds?: string[]
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    recurringExpenses: InState<typeof recurringExpenses>
  }
}

export const recurringExpenses = recordList<RecurringExpenseSchedule>('recurringExpenses', {
  isSensitive: true,
  goesWith: null, // rent and subscriptions go on
  bookkeeping: ['occurrenceCount', 'nextRunDate'],
  texts: { vendor: 'line', description: 'lines' },
  refersTo: {
    companyId: 'companies',
    categoryId: 'expenseCategories',
    linkedProjectId: 'projects',
    generatedExpenseIds: 'expenses',
  },
})
