/*
 * Ties the diopter calculator's path to its page, imported on demand.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const route: FeatureRoute = {
  path: '/tools/diopter-calculator',
  name: 'DiopterCalculatorRoute',
  load: () => import('./DiopterCalculatorRoute'),
}
