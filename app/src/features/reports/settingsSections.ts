import { Percent } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'taxes',
    group: 'accounting',
    order: 50,
    titleKey: 'reports.settings.title',
    title: 'Taxes and DATEV',
    icon: Percent,
    page: '/accounting/reports',
    load: () => import('./TaxSettings'),
  },
]
