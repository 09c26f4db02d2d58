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
]
