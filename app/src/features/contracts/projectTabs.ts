import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'contracts',
    group: 'papers',
    order: 125,
    titleKey: 'contracts.title',
    title: 'Contracts',
    load: () => import('./ContractsTab'),
  },
]
