import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/rh/*',
    name: 'PublicRentalCatalogRoute',
    load: () => import('./PublicRentalCatalogRoute'),
  },
]
