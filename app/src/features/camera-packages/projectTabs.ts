import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'camera-package',
    group: 'gear',
    order: 20,
    titleKey: 'cameraPackage.title',
    title: 'Camera Package',
    load: () => import('./CameraPackageTab'),
  },
  {
    id: 'power-summary',
    group: 'gear',
    order: 30,
    titleKey: 'powerSummary.heading',
    title: 'Power Summary',
    load: () => import('./power/PowerSummaryTab'),
  },
  {
    id: 'project-requirements',
    group: 'gear',
    order: 40,
    titleKey: 'project.requirements.title',
    title: 'Project Requirements',
    load: () => import('./requirements/ProjectRequirementsTab'),
  },
]
