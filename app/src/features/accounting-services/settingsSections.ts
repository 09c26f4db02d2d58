/*
 * Adds the page for service keys to the accounting group of the settings; importing this list
 * doesn't load the page itself.
 */
import { Plug } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'services',
    group: 'accounting',
    order: 80,
    titleKey: 'billing.services.title',
    title: 'Other programs',
    icon: Plug,
    load: () => import('./ServiceSettings'),
  },
]
