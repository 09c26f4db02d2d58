import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/q/:token',
    name: 'PublicQuoteAcceptanceRoute',
    load: () => import('./PublicQuoteAcceptanceRoute'),
  },
]
