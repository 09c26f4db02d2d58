/*
 * Registers the sub-rentals page under its path and in the gear group; its code is loaded through
 * a dynamic import.
 */
import { ArrowLeftRight } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/subrentals',
    name: 'SubRentalRoute',
    place: {
      group: 'gear',
      icon: ArrowLeftRight,
      holds: ({ rentalTransactions }) => rentalTransactions.length > 0,
    },
    load: () => import('./SubRentalRoute'),
  },
]
