import { Library, Zap } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/device-library/:deviceId?',
    name: 'DeviceLibraryRoute',
    place: { group: 'gear', icon: Library, holds: ({ deviceLibrary }) => deviceLibrary.items.length > 0 },
    load: () => import('./DeviceLibraryRoute'),
  },
  {
    path: '/tools/power-calculator',
    name: 'PowerCalculatorRoute',
    place: { group: 'tools', icon: Zap },
    load: () => import('./power-calculator/PowerCalculatorRoute'),
  },
]
