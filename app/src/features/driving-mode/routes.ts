import { Car } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/driving-mode',
    name: 'DrivingModeRoute',
    place: { group: 'tools', icon: Car },
    load: () => import('./DrivingModeRoute'),
  },
]
