/*
 * Registers the page at '/owned-gear' in the 'gear' group; its code is imported only when `load`
 * runs.
 */
import { Package } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/owned-gear',
    name: 'OwnedGearRoute',
    place: { group: 'gear', icon: Package, holds: ({ ownedGear }) => ownedGear.length > 0 },
    load: () => import('./OwnedGearRoute'),
  },
]
