import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/contacts', name: 'ContactsRoute', load: () => import('./ContactsRoute') },
]
