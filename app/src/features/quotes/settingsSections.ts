import { FileText } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'quotes',
    group: 'accounting',
    order: 15,
    titleKey: 'quotes.settings.nav.quoteSettings',
    title: 'Quote settings',
    icon: FileText,
    load: () => import('./settings/SettingsAccountingQuoteSettingsRoute'),
  },
]
