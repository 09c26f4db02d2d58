import { type InState, recordList } from '../recordKind'

/** What an expense was for, and where it stands in the tax forms. */
export interface ExpenseCategory {
  id: string
  uid?: string
  /** Its account in the SKR04, once for each person; the journal asks `accountOf`. */
  code?: string
  nameDe?: string
  nameEn?: string
  /** In percent: 0, 7 or 19. */
  defaultTaxRate?: number
  /** Line of the Anlage EÜR, such as "29"; without one it counts among other costs. */
  euerLine?: string | null
  /** Where its input tax is declared; null for none. */
  ustvaKey?: string | null
  /** Missing means 100. */
  deductibilityPct?: number
  /** Came with the application: it can be renamed and hidden, not deleted. */
  isBuiltIn?: boolean
  /** Kept, but not offered. */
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
