/*
 * Registers the page that ends mails, with its token in the path.
 */
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/no-mails/:token', name: 'StopMailsPage', load: () => import('./StopMailsPage') },
]
