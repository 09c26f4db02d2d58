/*
 * Lists the banking page among the settings for accounting; its component is imported only when
 * `load` is called.
 */
import { Landmark } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'banking',
    group: 'accounting',
    order: 45,
    titleKey: 'banking.title',
    title: 'Banking',
    icon: Landmark,
    page: '/accounting/banking',
    load: () => import('./settings/BankingSettings'),
  },
]
