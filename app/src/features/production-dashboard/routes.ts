import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/production-dashboard',
    name: 'ProductionDashboardRoute',
    load: () => import('./ProductionDashboardRoute'),
  },
]
