import { WandSparkles } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'auto-gear',
    tour: 'auto-gear',
    group: 'gear',
    order: 50,
    titleKey: 'autoGear.title',
    title: 'Auto Gear',
    icon: WandSparkles,
    purposeKey: 'autoGear.purpose',
    purpose: 'The rules behind “Generate gear”',
    holds: ({ autoGearRules }) => Array.isArray(autoGearRules) && autoGearRules.length > 0,
    load: () => import('./AutoGearTab'),
  },
]
