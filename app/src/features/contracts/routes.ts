/*
 * Registers the signing page under its token path, loaded on demand.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/sign/:token', name: 'ExternalSignPage', load: () => import('./ExternalSignPage') },
]
