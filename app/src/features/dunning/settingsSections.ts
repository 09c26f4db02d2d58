/*
 * Adds dunning to the accounting part of the settings, with its cards loaded through a dynamic
 * import when asked for.
 */
import { BellRing } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'dunning',
    group: 'accounting',
    order: 50,
    titleKey: 'navigation.pages.dunning',
    title: 'Dunning',
    icon: BellRing,
    page: '/accounting/dunning',
    load: () => import('./settings/DunningSettings'),
  },
]
