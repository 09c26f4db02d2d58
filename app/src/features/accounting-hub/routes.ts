/*
 * Registers three accounting pages, each with its path, the record collections it needs, its group
 * and icon, and a loader for its component. The start page asks for fewer collections than the two
 * reports do.
 */
import { ChartColumn, ChartPie, ReceiptEuro } from 'lucide-react'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { bankTransactions } from '@/data/records/bankTransactions'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import type { FeatureRoute } from '@/shared/contexts/registries'

/**
 * Both reports need payments from bank and till besides the documents; a collection added here is
 * requested for both.
 */
const money = [invoices, expenses, bankTransactions, bankTransactionLinks, cashBookEntries]

export const routes: FeatureRoute[] = [
  {
    path: '/accounting',
    name: 'AccountingRoute',
    // The bank's part follows: nobody waits for ten years of payments to see what is due today.
    needs: [invoices, expenses],
    place: {
      group: 'business',
      icon: ReceiptEuro,
      // Either condition is enough: a missing preference becomes false, and a single company still
      // makes it true.
      holds: ({ preferences, companies }) => Boolean(preferences.financials) || companies.length > 0,
    },
    // The import runs only when load is called, so the page's code does not come along with this
    // list.
    load: () => import('./AccountingRoute'),
  },
  {
    path: '/accounting/overview',
    name: 'AccountingOverviewRoute',
    needs: money,
    place: { group: 'books', icon: ChartColumn },
    load: () => import('./overview/AccountingOverviewRoute'),
  },
  {
    path: '/accounting/profitability',
    name: 'AccountingProfitabilityRoute',
    needs: money,
    place: { group: 'books', icon: ChartPie },
    load: () => import('./profitability/AccountingProfitabilityRoute'),
  },
]
