import { Scale } from 'lucide-react'
import { bookLists } from '@/core/ledger/bookLists'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/reports',
    name: 'ReportsRoute',
    needs: bookLists,
    place: { group: 'books', icon: Scale },
    load: () => import('./ReportsRoute'),
  },
]
