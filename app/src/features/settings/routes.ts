import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/settings', name: 'SettingsRoute', load: () => import('./SettingsRoute') },
]
