import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/share/:projectId/:token', name: 'ShareRoute', load: () => import('./ShareRoute') },
]
