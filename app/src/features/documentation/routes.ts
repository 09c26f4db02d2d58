import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/documentation/*',
    name: 'DocumentationRoute',
    under: '/help',
    load: () => import('./DocumentationRoute'),
  },
]
