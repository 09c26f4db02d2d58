import { ChartNoAxesColumn, SlidersHorizontal, Truck } from 'lucide-react'
import { hasAmounts } from '@/data/budget/hasAmounts'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'general',
    tour: 'project-metadata',
    group: 'general',
    order: 10,
    titleKey: 'project.general.title',
    title: 'General',
    icon: SlidersHorizontal,
    load: () => import('./general/GeneralTab'),
  },
  {
    id: 'budget',
    group: 'money',
    order: 90,
    titleKey: 'project.budget.title',
    title: 'Budget',
    icon: ChartNoAxesColumn,
    purposeKey: 'project.budget.purpose',
    purpose: 'Planned and spent',
    holds: hasAmounts,
    showsMoney: true,
    load: () => import('./sections/BudgetTab'),
  },
  {
    id: 'rental',
    tour: 'checklists',
    group: 'money',
    order: 100,
    titleKey: 'project.rental.title',
    title: 'Rental',
    icon: Truck,
    purposeKey: 'project.rental.purpose',
    purpose: 'Pickups, checklists, returns',
    holds: ({ checklists, providerPickupAppointments = {}, rentalDocuments }) =>
      Boolean(checklists?.prep?.items.length || rentalDocuments?.length) ||
      Object.keys(providerPickupAppointments).length > 0,
    load: () => import('./sections/RentalTab'),
  },
]
