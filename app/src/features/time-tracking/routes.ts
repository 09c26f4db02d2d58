import { Clock } from 'lucide-react'
import { expenses } from '@/data/records/expenses'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/time-tracking',
    name: 'TimeTrackingRoute',
    needs: [expenses],
    place: { group: 'crew', icon: Clock, holds: ({ timesheetProjects }) => timesheetProjects.length > 0 },
    load: () => import('./TimeTrackingRoute'),
  },
]
