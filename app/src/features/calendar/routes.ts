import { Calendar } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/calendar',
    name: 'CalendarRoute',
    place: { group: 'main', icon: Calendar },
    load: () => import('./CalendarRoute'),
  },
  { path: '/calendar/feeds', name: 'FeedsRoute', load: () => import('./feeds/FeedsRoute') },
]
