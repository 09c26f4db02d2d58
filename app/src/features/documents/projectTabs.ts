import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'documents',
    group: 'papers',
    order: 120,
    titleKey: 'documents.title',
    title: 'Documents',
    load: () => import('./DocumentsTab'),
  },
]
