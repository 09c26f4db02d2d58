import { ChartNoAxesColumn } from 'lucide-react'
import { hasAmounts } from '@/data/budget/hasAmounts'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import type { FeatureRoute } from '@/shared/contexts/registries'

export const routes: FeatureRoute[] = [
  {
    path: '/production-dashboard',
    name: 'ProductionDashboardRoute',
    needs: [expenses, invoices],
    place: {
      group: 'business',
      icon: ChartNoAxesColumn,
      holds: ({ projects }) => projects.some(hasAmounts),
    },
    load: () => import('./ProductionDashboardRoute'),
  },
]
