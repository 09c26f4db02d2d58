/*
 * Declares the /landing route; its dynamic import loads the screen on demand.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/landing', name: 'LandingRoute', load: () => import('./LandingRoute') },
]
