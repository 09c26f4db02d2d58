import { expenses } from '@/data/records/expenses'
import type { ProjectTabSection } from '@/shared/contexts/registries'

export const projectTabSections: ProjectTabSection[] = [
  { id: 'budget', tab: 'budget', order: 10, needs: [expenses], load: () => import('./BudgetSection') },
]
