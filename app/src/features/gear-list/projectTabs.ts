/*
 * Describes the gear list's tab for the project view; its component is imported only when load
 * runs.
 */
import { ListChecks } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'gear-list',
    tour: 'gear-list',
    group: 'gear',
    order: 60,
    titleKey: 'gearList.title',
    title: 'Gear List',
    icon: ListChecks,
    load: () => import('./GearListTab'),
  },
]
