/*
 * Ties the inbox path to its page, which loads on demand.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/shared-documents', name: 'SharedDocumentsRoute', load: () => import('./SharedDocumentsRoute') },
]
