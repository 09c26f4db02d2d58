/*
 * Ties the path of the shimming guide to its lazily imported page.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const route: FeatureRoute = {
  path: '/tools/shimming-guide',
  name: 'ShimmingGuideRoute',
  load: () => import('./ShimmingGuideRoute'),
}
