/*
 * Registers the cash book page under its path in the money group, names the records it needs, and
 * imports the page's code only when load is called.
 */
import { Wallet } from 'lucide-react'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/kassenbuch',
    name: 'KassenbuchRoute',
    needs: [cashBookEntries, invoices, expenses],
    place: { group: 'money', icon: Wallet },
    load: () => import('./KassenbuchRoute'),
  },
]
