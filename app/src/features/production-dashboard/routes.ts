import { expenses } from '@/data/records/expenses'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/production-dashboard',
    name: 'ProductionDashboardRoute',
    needs: [expenses],
    load: () => import('./ProductionDashboardRoute'),
  },
]
