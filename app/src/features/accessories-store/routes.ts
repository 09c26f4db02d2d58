/*
 * Declares the route of the store; the page's code is fetched once `load` is called.
 */
import { ShoppingBag } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/store',
    name: 'AccessoriesStoreRoute',
    place: {
      group: 'gear',
      icon: ShoppingBag,
      // A missing cart counts as empty.
      holds: ({ shoppingCart }) => (shoppingCart?.items?.length ?? 0) > 0,
    },
    load: () => import('./AccessoriesStoreRoute'),
  },
]
