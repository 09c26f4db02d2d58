import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/gq/:token', name: 'GearQuotePage', load: () => import('./GearQuotePage') },
]
