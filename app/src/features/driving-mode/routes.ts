import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  { path: '/driving-mode', name: 'DrivingModeRoute', load: () => import('./DrivingModeRoute') },
]
