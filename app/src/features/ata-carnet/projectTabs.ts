import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'carnet',
    group: 'papers',
    order: 130,
    titleKey: 'carnet.title',
    title: 'Carnet & Packing',
    load: () => import('./CarnetWorkspaceTab'),
  },
]
