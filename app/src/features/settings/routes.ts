import { Settings } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/settings',
    name: 'SettingsRoute',
    place: { group: 'foot', icon: Settings },
    load: () => import('./SettingsRoute'),
  },
]
