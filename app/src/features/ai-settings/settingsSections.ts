import { Sparkles } from 'lucide-react'
import type { SettingsSection } from '@/shared/contexts/registries'

export const settingsSections: SettingsSection[] = [
  {
    id: 'ai',
    group: 'account',
    order: 22,
    titleKey: 'ai.settings.title',
    title: 'AI integration',
    icon: Sparkles,
    load: () => import('./AiSettingsCard'),
  },
]
