import { bookLists } from '@/core/ledger/bookLists'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/annual-statement',
    name: 'LedgerRoute',
    needs: bookLists,
    under: '/accounting/reports',
    load: () => import('./LedgerRoute'),
  },
]
