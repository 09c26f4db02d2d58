import { rowsOf } from '@/shared/utils/shape'
import { preferenceSection } from '../../recordSection'
import type { ProjectBudget } from '../project-sections/budget'

/** The planned amounts of one budget, to begin others with. */
export interface BudgetTemplate {
  id: string
  name: string
  budget: ProjectBudget
  /** ISO 8601. */
  createdAt: string
}

declare module '@/data/records/preferences' {
  interface Preferences {
    budgetTemplates?: BudgetTemplate[]
  }
}

export const budgetTemplates = preferenceSection('budgetTemplates', { read: rowsOf<BudgetTemplate> })
