/*
 * Ties the path of the depth-of-field simulator to its page, which is imported on demand.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const route: FeatureRoute = {
  path: '/tools/dof-simulator',
  name: 'DofSimulatorRoute',
  load: () => import('./DofSimulatorRoute'),
}
