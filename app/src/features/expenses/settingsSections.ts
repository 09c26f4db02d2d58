import { Repeat, Shapes } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

const page = '/accounting/expenses'

export const settingsSections: SettingsSection[] = [
  {
    id: 'categories',
    group: 'accounting',
    order: 50,
    titleKey: 'expenses.categories.title',
    title: 'Expense categories',
    icon: Shapes,
    isList: true,
    page,
    load: () => import('./settings/CategorySettings'),
  },
  {
    id: 'recurring-expenses',
    group: 'accounting',
    order: 55,
    titleKey: 'expenses.recurring.title',
    title: 'Recurring expenses',
    icon: Repeat,
    page,
    load: () => import('./settings/RecurringExpenseSettings'),
  },
]
