import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/', name: 'DashboardRoute', load: () => import('./DashboardRoute') },
  { path: '/archived', name: 'ArchivedRoute', load: () => import('./ArchivedRoute') },
  { path: '/trash', name: 'TrashRoute', load: () => import('./TrashRoute') },
]
