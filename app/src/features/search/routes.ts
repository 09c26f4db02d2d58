/*
 * Offers the search page at /search and imports it on demand.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/search', name: 'SearchRoute', load: () => import('./SearchRoute') },
]
