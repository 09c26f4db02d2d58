/*
 * Registers the tab for call sheets in a project. The tab's own code is imported on demand.
 */
import { Clapperboard } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'call-sheets',
    tour: 'call-sheets',
    group: 'papers',
    order: 110,
    titleKey: 'callSheet.tab',
    title: 'Call Sheets',
    icon: Clapperboard,
    purposeKey: 'callSheet.purpose',
    purpose: 'Who is where at what time',
    // Missing and empty lists both count as nothing, and day briefs without any sheet are enough.
    holds: ({ callSheets, shootDayBriefs }) => Boolean(callSheets?.length || shootDayBriefs?.length),
    load: () => import('./CallSheetsTab'),
  },
]
