import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'general',
    group: 'general',
    order: 10,
    titleKey: 'project.general.title',
    title: 'General',
    load: () => import('./general/GeneralTab'),
  },
  {
    id: 'budget',
    group: 'money',
    order: 90,
    titleKey: 'project.budget.title',
    title: 'Budget',
    showsMoney: true,
    load: () => import('./sections/BudgetTab'),
  },
  {
    id: 'rental',
    group: 'money',
    order: 100,
    titleKey: 'project.rental.title',
    title: 'Rental',
    load: () => import('./sections/RentalTab'),
  },
]
