/*
 * Declares the pages for invoices: the list, a new invoice and a single one. Each names the
 * records it needs and imports its component through a function, so the page code isn't part of
 * this module. Both editor pages belong under the list and also need quotes, order confirmations
 * and expenses, while the list gets by with invoices.
 */
import { ReceiptText } from 'lucide-react'
import { customerQuotes } from '@/data/records/customerQuotes'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/invoices',
    name: 'InvoicesRoute',
    needs: [invoices],
    place: { group: 'sales', icon: ReceiptText, loadCount: () => import('./list/OverdueCount') },
    load: () => import('./list/InvoicesRoute'),
  },
  {
    path: '/accounting/invoices/new',
    name: 'AccountingInvoiceNewRoute',
    needs: [invoices, customerQuotes, orderConfirmations, expenses],
    under: '/accounting/invoices',
    load: () => import('./editor/AccountingInvoiceNewRoute'),
  },
  {
    path: '/accounting/invoices/:id',
    name: 'AccountingInvoiceDetailRoute',
    needs: [invoices, customerQuotes, orderConfirmations, expenses],
    under: '/accounting/invoices',
    load: () => import('./editor/AccountingInvoiceDetailRoute'),
  },
]
