/*
 * Ties the film length calculator's path to its page, imported on demand.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const route: FeatureRoute = {
  path: '/tools/film-length-calculator',
  name: 'FilmLengthCalculatorRoute',
  load: () => import('./FilmLengthCalculatorRoute'),
}
