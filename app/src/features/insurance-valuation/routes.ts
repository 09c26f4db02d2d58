import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/insurance',
    name: 'InsuranceRoute',
    under: '/owned-gear',
    load: () => import('./fleet/InsuranceRoute'),
  },
]
