import type { FeatureRoute } from '@/shared/contexts/registries'

const workspace = { name: 'WorkspaceRoute', load: () => import('./WorkspaceRoute') }

export const routes: FeatureRoute[] = [
  { path: '/', name: 'DashboardRoute', load: () => import('./dashboard/DashboardRoute') },
  { path: '/archived', name: 'ArchivedRoute', load: () => import('./dashboard/ArchivedRoute') },
  { path: '/trash', name: 'TrashRoute', load: () => import('./dashboard/TrashRoute') },
  { path: '/project/:projectId', ...workspace },
  { path: '/p/:slug', ...workspace },
]
