import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/templates', name: 'TemplatesRoute', load: () => import('./TemplatesRoute') },
]
