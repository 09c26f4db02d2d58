/*
 * Registers the page at /lumbrisa, whose code loads only when asked for.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/lumbrisa', name: 'LumbrisaRoute', load: () => import('./LumbrisaRoute') },
]
