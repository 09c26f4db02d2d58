/*
 * Describes one settings section as plain data; its component is imported only when load is
 * called.
 */
import { WandSparkles } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'auto-gear',
    group: 'preferences',
    order: 20,
    titleKey: 'autoGear.title',
    title: 'Auto Gear',
    icon: WandSparkles,
    load: () => import('./SettingsAutoGear'),
  },
]
