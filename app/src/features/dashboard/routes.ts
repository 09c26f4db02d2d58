import { LayoutGrid } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/',
    name: 'DashboardRoute',
    place: { group: 'main', icon: LayoutGrid },
    load: () => import('./DashboardRoute'),
  },
  { path: '/archived', name: 'ArchivedRoute', under: '/', load: () => import('./ArchivedRoute') },
  { path: '/trash', name: 'TrashRoute', under: '/', load: () => import('./TrashRoute') },
]
