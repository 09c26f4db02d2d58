import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'general',
    group: 'general',
    order: 10,
    titleKey: 'project.general.title',
    title: 'General',
    load: () => import('./components/workspace/general/GeneralTab'),
  },
  {
    id: 'camera-package',
    group: 'gear',
    order: 20,
    titleKey: 'cameraPackage.title',
    title: 'Camera Package',
    load: () => import('./components/workspace/gear-tabs/CameraPackageTab'),
  },
  {
    id: 'power-summary',
    group: 'gear',
    order: 30,
    titleKey: 'powerSummary.heading',
    title: 'Power Summary',
    load: () => import('./components/workspace/gear-tabs/PowerSummaryTab'),
  },
  {
    id: 'project-requirements',
    group: 'gear',
    order: 40,
    titleKey: 'project.requirements.title',
    title: 'Project Requirements',
    load: () => import('./components/requirements/ProjectRequirementsTab'),
  },
  {
    id: 'auto-gear',
    group: 'gear',
    order: 50,
    titleKey: 'autoGear.title',
    title: 'Auto Gear',
    load: () => import('./components/workspace/auto-gear/AutoGearTab'),
  },
  {
    id: 'gear-list',
    group: 'gear',
    order: 60,
    titleKey: 'gearList.title',
    title: 'Gear List',
    load: () => import('./components/workspace/gear-list/GearListTab'),
  },
]
