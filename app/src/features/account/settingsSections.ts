import { User } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'account',
    group: 'account',
    order: 20,
    titleKey: 'settings.sections.account',
    title: 'User / Account',
    icon: User,
    load: () => import('./settings/AccountSettings'),
  },
]
