import type { FeatureRoute } from '@/shared/contexts/registries'

const workspace = {
  name: 'WorkspaceRoute',
  under: '/',
  hasTabs: true,
  load: () => import('./WorkspaceRoute'),
}

export const routes: FeatureRoute[] = [
  { path: '/project/:projectId', ...workspace },
  { path: '/p/:slug', ...workspace },
]
