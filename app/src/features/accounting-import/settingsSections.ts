/*
 * Adds the import page to the accounting group of the settings, with its code fetched only when
 * load is called.
 */
import { HardDriveDownload } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'sevdesk-import',
    group: 'accounting',
    order: 80,
    titleKey: 'accountingImport.title',
    title: 'Import from sevDesk',
    icon: HardDriveDownload,
    load: () => import('./SevdeskImportPage'),
  },
]
