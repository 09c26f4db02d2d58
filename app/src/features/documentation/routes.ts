import { BookOpen } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/documentation/*',
    name: 'DocumentationRoute',
    place: { group: 'foot', icon: BookOpen },
    load: () => import('./DocumentationRoute'),
  },
]
