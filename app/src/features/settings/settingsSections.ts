/*
 * Lists the sections of the settings, each with its group, its order, a translated title with an
 * English fallback, an icon and a function that loads its page. The pages are imported
 * dynamically, so their code is fetched when load is called and not together with this list. Some
 * sections also name the parts within their page.
 */
import { Bell, Cloud, FileDown, HardDrive, Keyboard, Palette, SlidersHorizontal } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

/**
 * Shortens the entries under parts. The key comes before the fallback title, the same order in
 * which t takes them.
 */
const part = (id: string, titleKey: string, title: string) => ({ id, titleKey, title })

/**
 * Order values repeat across groups: notifications and cloud both have 25, but one stands in
 * preferences and the other in account. Within a group each value is used once, with gaps that
 * leave room for a section in between.
 */
export const settingsSections: SettingsSection[] = [
  {
    id: 'general',
    group: 'general',
    order: 0,
    titleKey: 'settings.sections.general',
    title: 'General',
    icon: SlidersHorizontal,
    load: () => import('./sections/GeneralSettings'),
  },
  {
    id: 'appearance',
    group: 'preferences',
    order: 10,
    titleKey: 'settings.sections.appearance',
    title: 'Appearance',
    icon: Palette,
    parts: [
      part('theme', 'settings.theme.title', 'Theme'),
      part('camera-colors', 'settings.sections.cameraColors', 'Camera Colors'),
      part('editor', 'settings.sections.editor', 'Editor'),
    ],
    load: () => import('./sections/AppearanceSettings'),
  },
  {
    id: 'notifications',
    group: 'preferences',
    order: 25,
    titleKey: 'notifications.title',
    title: 'Notifications',
    icon: Bell,
    load: () => import('./sections/NotificationSettings'),
  },
  {
    id: 'export',
    group: 'preferences',
    order: 30,
    titleKey: 'settings.sections.export',
    title: 'Export',
    icon: FileDown,
    load: () => import('./sections/ExportSettings'),
  },
  {
    id: 'keyboard',
    group: 'preferences',
    order: 40,
    titleKey: 'settings.sections.keyboard',
    title: 'Keyboard',
    icon: Keyboard,
    load: () => import('./sections/KeyboardSettings'),
  },
  {
    id: 'cloud',
    group: 'account',
    order: 25,
    titleKey: 'settings.sections.cloud',
    title: 'Cloud',
    icon: Cloud,
    load: () => import('./sections/CloudSettings'),
  },
  {
    id: 'backup',
    group: 'data',
    order: 90,
    titleKey: 'settings.sections.backup',
    title: 'Backup & Data',
    icon: HardDrive,
    parts: [
      part('backup-file', 'settings.backup.title', 'Backup'),
      part('device-backups', 'settings.deviceBackups.title', 'Automatic backups'),
      part('storage', 'settings.storage.title', 'Storage'),
      part('data-check', 'settings.check.title', 'Check your data'),
      part('your-data', 'settings.yourData.title', 'Your data'),
    ],
    // The last part carries the same id, title key and title as the card in YourDataCard, so a
    // change to one belongs in the other too.
    load: () => import('./sections/BackupSettings'),
  },
]
