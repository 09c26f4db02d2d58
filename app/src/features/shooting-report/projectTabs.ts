import { ClipboardPen } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'daily-report',
    group: 'papers',
    order: 117,
    titleKey: 'dailyReport.title',
    title: 'Daily Report',
    icon: ClipboardPen,
    purposeKey: 'dailyReport.purpose',
    purpose: 'Cameras, cards and sound of each day',
    holds: ({ id }, { dataProjects, shootingDays }) => {
      const own = dataProjects.find((entry) => entry.dashboardProjectId === id && !entry.deletedAt)
      return shootingDays.some((day) => day.dataProjectId === own?.id && !day.deletedAt)
    },
    load: () => import('./DailyShootingReportTab'),
  },
]
