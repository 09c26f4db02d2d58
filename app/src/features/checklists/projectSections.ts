import type { ProjectTabSection } from '@/shared/contexts/registries'

export const projectTabSections: ProjectTabSection[] = [
  { id: 'prep-checklist', tab: 'rental', order: 20, load: () => import('./prep/PrepChecklist') },
  {
    id: 'return-checklist',
    tab: 'budget',
    tabWithoutBudget: 'rental',
    order: 80,
    load: () => import('./returns/ReturnChecklist'),
  },
]
