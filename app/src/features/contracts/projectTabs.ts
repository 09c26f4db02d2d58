import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'contracts',
    group: 'people',
    order: 85,
    titleKey: 'contracts.title',
    title: 'Contracts',
    load: () => import('./ContractsTab'),
  },
]
