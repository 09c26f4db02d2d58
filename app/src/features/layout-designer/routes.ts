/*
 * Registers the page of the layout designer, whose code is imported only when load is called.
 */
import { PanelsTopLeft } from 'lucide-react'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/layout',
    name: 'LayoutDesigner',
    place: { group: 'paper', icon: PanelsTopLeft },
    load: () => import('./LayoutDesigner'),
  },
]
