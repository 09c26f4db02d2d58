import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'crew',
    group: 'people',
    order: 80,
    titleKey: 'project.crew.title',
    title: 'Crew',
    load: () => import('./CrewTab'),
  },
]
