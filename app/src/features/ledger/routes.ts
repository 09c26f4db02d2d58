/*
 * Registers the page of the annual statement, names the record lists it needs and imports its code
 * on demand.
 */
import { BookOpenText } from 'lucide-react'
import { bookLists } from '@/core/ledger/bookLists'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/annual-statement',
    name: 'LedgerRoute',
    needs: bookLists,
    place: { group: 'books', icon: BookOpenText, isOfBilanz: true },
    load: () => import('./LedgerRoute'),
  },
]
