import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/scan', name: 'ScanRoute', under: '/owned-gear', load: () => import('./ScanRoute') },
]
