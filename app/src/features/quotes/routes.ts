import { FileText } from 'lucide-react'
import { customerQuotes } from '@/data/records/customerQuotes'
import { invoices } from '@/data/records/invoices'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import type { FeatureRoute } from '@/shared/contexts/registries'

const under = '/accounting/quotes'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/quotes',
    name: 'QuotesRoute',
    needs: [customerQuotes],
    place: { group: 'sales', icon: FileText },
    load: () => import('./list/QuotesRoute'),
  },
  {
    path: '/accounting/quotes/new',
    name: 'NewQuoteRoute',
    needs: [customerQuotes],
    under,
    load: () => import('./editor/NewQuoteRoute'),
  },
  {
    path: '/accounting/quotes/:id',
    name: 'QuoteRoute',
    needs: [customerQuotes, invoices, orderConfirmations],
    under,
    load: () => import('./detail/QuoteRoute'),
  },
  {
    path: '/accounting/quotes/:id/edit',
    name: 'QuoteEditorRoute',
    needs: [customerQuotes],
    under,
    load: () => import('./editor/QuoteEditorRoute'),
  },
]
