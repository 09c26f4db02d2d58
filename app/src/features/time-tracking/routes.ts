import { expenses } from '@/data/records/expenses'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/time-tracking',
    name: 'TimeTrackingRoute',
    needs: [expenses],
    load: () => import('./TimeTrackingRoute'),
  },
]
