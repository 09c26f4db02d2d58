import { HardDriveDownload } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/data-management',
    name: 'DataManagementRoute',
    place: {
      group: 'tools',
      icon: HardDriveDownload,
      holds: ({ dataProjects }) => dataProjects.some(({ deletedAt }) => !deletedAt),
    },
    load: () => import('./DataManagementRoute'),
  },
  {
    path: '/data-management/history/:sessionId?',
    name: 'DataManagementHistoryRoute',
    load: () => import('./history/DataManagementHistoryRoute'),
  },
]
