import { CircleHelp } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/help/*',
    name: 'HelpRoute',
    place: { group: 'foot', icon: CircleHelp },
    load: () => import('./HelpRoute'),
  },
]
