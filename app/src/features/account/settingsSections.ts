/*
 * Registers the account page and its parts with the settings.
 */
import { User } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

/**
 * The ids are the same strings as on the cards, such as 'signing-in' in SigningInCard, so change
 * both together.
 */
const part = (id: string, titleKey: string, title: string) => ({ id, titleKey, title })

export const settingsSections: SettingsSection[] = [
  {
    id: 'account',
    tour: 'user-profile',
    group: 'account',
    order: 20,
    titleKey: 'settings.sections.account',
    title: 'User / Account',
    icon: User,
    parts: [
      part('profile', 'account.profile.title', 'Profile'),
      part('signing-in', 'account.signingIn.title', 'Signing in'),
      part('sessions', 'account.sessions.title', 'Sessions'),
      part('consents', 'account.consents.title', 'Consents'),
      part('agent-access', 'account.agents.title', 'Agent access'),
      part('account-data', 'account.data.title', 'Your data'),
    ],
    partsNeedAccount: true,
    // The import sits in a function, so the page's code loads when load is called.
    load: () => import('./settings/AccountSettings'),
  },
]
