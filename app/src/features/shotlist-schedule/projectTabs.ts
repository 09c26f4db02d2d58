import type { ProjectTab } from '@/shared/contexts/registries'
import { subTabs } from './subTabs'

export const projectTabs: ProjectTab[] = subTabs.length
  ? [
      {
        id: 'preproduction',
        group: 'people',
        order: 65,
        titleKey: 'preproduction.title',
        title: 'Preproduction',
        load: () => import('./ShotlistScheduleTab'),
      },
    ]
  : []
