import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/damage-reports/:id?',
    name: 'DamageReportsRoute',
    under: '/owned-gear',
    load: () => import('./DamageReportsRoute'),
  },
]
