/*
 * Adds the section for tills to the accounting settings; its component is imported only when load
 * is called.
 */
import { Wallet } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'cash-registers',
    group: 'accounting',
    order: 46,
    titleKey: 'kassenbuch.registers.title',
    title: 'Tills',
    icon: Wallet,
    page: '/accounting/kassenbuch',
    load: () => import('./CashRegisterSettings'),
  },
]
