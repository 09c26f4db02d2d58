import type { ProjectTab } from '@/shared/contexts/registries'
import { featureFlags } from '@/shared/services/config'

export const projectTabs: ProjectTab[] = featureFlags.activityFeed
  ? [
      {
        id: 'activity',
        group: 'papers',
        order: 190,
        titleKey: 'activityFeed.title',
        title: 'Activity',
        needsSharing: true,
        load: () => import('./ActivityFeedTab'),
      },
    ]
  : []
