import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'auto-gear',
    group: 'gear',
    order: 50,
    titleKey: 'autoGear.title',
    title: 'Auto Gear',
    load: () => import('./AutoGearTab'),
  },
]
