import { ClipboardCheck, PackageCheck } from 'lucide-react'
import { customerQuotes } from '@/data/records/customerQuotes'
import { deliveryNotes } from '@/data/records/deliveryNotes'
import { invoices } from '@/data/records/invoices'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/order-confirmations',
    name: 'OrderConfirmationsRoute',
    needs: [orderConfirmations, customerQuotes],
    place: { group: 'sales', icon: ClipboardCheck },
    load: () => import('./OrderConfirmationsRoute'),
  },
  {
    path: '/accounting/order-confirmations/:id',
    name: 'OrderConfirmationRoute',
    needs: [orderConfirmations, customerQuotes, invoices],
    under: '/accounting/order-confirmations',
    load: () => import('./OrderConfirmationRoute'),
  },
  {
    path: '/accounting/delivery-notes',
    name: 'DeliveryNotesRoute',
    needs: [deliveryNotes, orderConfirmations, customerQuotes],
    place: { group: 'sales', icon: PackageCheck },
    load: () => import('./DeliveryNotesRoute'),
  },
]
