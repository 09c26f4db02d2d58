/*
 * Lists the e-invoice inbox among the accounting settings, ten places after dunning by its order,
 * and loads its page through a dynamic import.
 */
import { MailPlus } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'e-invoice-inbox',
    tour: 'einvoice-inbox',
    group: 'accounting',
    order: 60,
    titleKey: 'settings.einvoiceInbox.title',
    title: 'E-invoice inbox',
    icon: MailPlus,
    page: '/accounting/expenses',
    load: () => import('./SettingsAccountingEInvoiceInboxRoute'),
  },
]
