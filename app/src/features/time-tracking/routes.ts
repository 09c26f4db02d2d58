import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/time-tracking', name: 'TimeTrackingRoute', load: () => import('./TimeTrackingRoute') },
]
