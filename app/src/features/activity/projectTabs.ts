import { History } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'
import { featureFlags } from '@/shared/services/config'

export const projectTabs: ProjectTab[] = featureFlags.activityFeed
  ? [
      {
        id: 'activity',
        tour: 'conflict-resolution',
        group: 'papers',
        order: 190,
        titleKey: 'activityFeed.title',
        title: 'Activity',
        icon: History,
        purposeKey: 'activityFeed.purpose',
        purpose: 'Who changed what',
        holds: () => true,
        needsSharing: true,
        load: () => import('./ActivityFeedTab'),
      },
    ]
  : []
