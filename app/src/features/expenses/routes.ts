/*
 * Lists the pages of the expenses feature with their addresses and loads the code of each through
 * a dynamic import. Only the list of expenses has a place in a group; the other pages name its
 * address in under.
 */
import { Receipt } from 'lucide-react'
import { expenses } from '@/data/records/expenses'
import type { FeatureRoute } from '@/shared/contexts/registries'

/**
 * Equals the path of the list, which is written out again below, so a new address has to be
 * changed in both.
 */
const under = '/accounting/expenses'

export const routes: FeatureRoute[] = [
  {
    path: '/accounting/expenses',
    name: 'ExpensesRoute',
    needs: [expenses],
    place: { group: 'costs', icon: Receipt, loadCount: () => import('./capture/RunningCount') },
    load: () => import('./list/ExpensesRoute'),
  },
  {
    path: '/accounting/expenses/manual',
    name: 'ManualExpenseRoute',
    needs: [expenses],
    under,
    load: () => import('./page/ManualExpenseRoute'),
  },
  {
    path: '/accounting/expenses/scan',
    name: 'ScanRoute',
    needs: [expenses],
    under,
    load: () => import('./capture/ScanRoute'),
  },
  {
    path: '/accounting/expenses/upload',
    name: 'UploadRoute',
    needs: [expenses],
    under,
    load: () => import('./capture/UploadRoute'),
  },
  {
    path: '/accounting/expenses/travel/:id?',
    name: 'TravelRoute',
    needs: [expenses],
    under,
    load: () => import('./travel/TravelRoute'),
  },
  {
    path: '/accounting/expenses/:id',
    name: 'ExpenseRoute',
    needs: [expenses],
    under,
    // The parameter also fits words such as scan. React Router ranks fixed segments above
    // parameters, so /accounting/expenses/scan still opens its own page.
    load: () => import('./page/ExpenseRoute'),
  },
]
