import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/settings/accounting/:page?',
    name: 'AccountingSettingsRoute',
    load: () => import('./AccountingSettingsRoute'),
  },
]
