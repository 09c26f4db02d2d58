/*
 * Registers the dunning page among the sales routes; page and count are dynamic imports, fetched
 * when their loaders are called.
 */
import { BellRing } from 'lucide-react'
import { invoices } from '@/data/records/invoices'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/dunning',
    name: 'DunningRoute',
    needs: [invoices],
    place: { group: 'sales', icon: BellRing, loadCount: () => import('./DunningCount') },
    load: () => import('./DunningRoute'),
  },
]
