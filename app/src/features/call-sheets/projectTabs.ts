import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'call-sheets',
    group: 'papers',
    order: 110,
    titleKey: 'callSheet.tab',
    title: 'Call Sheets',
    load: () => import('./CallSheetsTab'),
  },
]
