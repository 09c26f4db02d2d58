/*
 * Registers the page in the gear group and loads its code on demand; holds tells whether houses
 * are stored.
 */
import { Warehouse } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/rental-houses',
    name: 'RentalHousesRoute',
    place: { group: 'gear', icon: Warehouse, holds: ({ userRentalHouses }) => userRentalHouses.length > 0 },
    load: () => import('./RentalHousesRoute'),
  },
]
