/*
 * Registers the banking page under its path, with the records it needs and its place in the money
 * group. The page and the module for its count are imported inside functions, so this list loads
 * neither by itself.
 */
import { Landmark } from 'lucide-react'
import { bankTransactionAttachments } from '@/data/records/bankTransactionAttachments'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/banking',
    name: 'BankingRoute',
    needs: [bankTransactions, bankTransactionLinks, bankTransactionAttachments, invoices, expenses],
    place: { group: 'money', icon: Landmark, loadCount: () => import('./list/OpenLines') },
    load: () => import('./list/BankingRoute'),
  },
]
