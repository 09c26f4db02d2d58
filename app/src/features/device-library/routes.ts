import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/device-library/:deviceId?',
    name: 'DeviceLibraryRoute',
    load: () => import('./DeviceLibraryRoute'),
  },
  {
    path: '/tools/power-calculator',
    name: 'PowerCalculatorRoute',
    load: () => import('./power-calculator/PowerCalculatorRoute'),
  },
]
