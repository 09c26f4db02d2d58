/*
 * Registers the path of the coverage page and loads its code only when load is called.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const route: FeatureRoute = {
  path: '/tools/lens-coverage',
  name: 'LensCoverageRoute',
  load: () => import('./LensCoverageRoute'),
}
