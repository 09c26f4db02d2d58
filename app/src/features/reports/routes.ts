import { Scale } from 'lucide-react'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/reports',
    name: 'ReportsRoute',
    needs: [invoices, expenses, bankTransactions, bankTransactionLinks, cashBookEntries],
    place: { group: 'books', icon: Scale },
    load: () => import('./ReportsRoute'),
  },
]
