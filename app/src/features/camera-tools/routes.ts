/*
 * Builds the route list of the camera tools: the hub itself, then each tool's route placed under
 * it. The glob is eager, so `routes` is complete once this module has run, while the hub page is
 * imported on demand.
 */
import { Camera } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

const hub = '/tools/camera-simulators'

/** Each tool says where it is in its own `route.ts`. */
const tools = import.meta.glob<{ route: Omit<FeatureRoute, 'under'> }>('./*/route.ts', { eager: true })

export const routes: FeatureRoute[] = [
  {
    path: hub,
    name: 'CameraSimulatorsRoute',
    place: { group: 'tools', icon: Camera },
    load: () => import('./hub/CameraSimulatorsRoute'),
  },
  ...Object.values(tools).map(({ route }) => ({ ...route, under: hub })),
]
