import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'calendar',
    group: 'people',
    order: 70,
    titleKey: 'navigation.pages.calendar',
    title: 'Calendar',
    load: () => import('./project/ProjectCalendarTab'),
  },
]
