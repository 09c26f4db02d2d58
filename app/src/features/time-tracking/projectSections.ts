import type { ProjectTabSection } from '@/shared/contexts/registries'

export const projectTabSections: ProjectTabSection[] = [
  { id: 'timesheets', tab: 'budget', order: 40, load: () => import('./project/ProjectTimesheets') },
]
