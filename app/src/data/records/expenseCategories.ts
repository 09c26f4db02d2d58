import { type InState, recordList } from '../recordKind'

/** What an expense was for, and where it stands in the tax forms. */
export interface ExpenseCategory {
  id: string
  uid?: string
  /** Account of the SKR04. No two categories of a person have the same; the journal asks `accountOf`. */
  code?: string
  nameDe?: string
  nameEn?: string
  /** A percentage: 0, 7 or 19. */
  defaultTaxRate?: number
  /** Line of the Anlage EÜR, such as "29"; without one it counts among other costs. */
  euerLine?: string | null
  /** Line of the VAT return that gets the input tax; null for none. */
  ustvaKey?: string | null
  /** How many percent of the cost lower the profit; missing means 100. */
  deductibilityPct?: number
  /** Came with the application: it can be renamed and hidden, not deleted. */
  isBuiltIn?: boolean
  /** Expenses keep a hidden category, but nobody is offered it any more. */
  hidden?: boolean
  order?: number
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    expenseCategories: InState<typeof expenseCategories>
  }
}

export const expenseCategories = recordList<ExpenseCategory>('expenseCategories', {
  keepsDeleted: true,
  texts: { nameDe: 'line', nameEn: 'line' },
})
