/*
 * Declares the project tabs for camera packages, power and requirements as plain data: texts with
 * their translation keys, an icon and a place within the "gear" group. Each tab's component sits
 * behind a dynamic import, so its module is requested when load is called and not with this list.
 */
import { BatteryFull, ListPlus, Video } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'camera-package',
    group: 'gear',
    order: 20,
    titleKey: 'cameraPackage.title',
    title: 'Camera Package',
    icon: Video,
    purposeKey: 'cameraPackage.purpose',
    purpose: 'Cameras and all that hangs on them',
    load: () => import('./CameraPackageTab'),
  },
  {
    id: 'power-summary',
    group: 'gear',
    order: 30,
    titleKey: 'powerSummary.heading',
    title: 'Power Summary',
    icon: BatteryFull,
    purposeKey: 'powerSummary.purpose',
    purpose: 'Runtime and batteries of all cameras',
    load: () => import('./power/PowerSummaryTab'),
  },
  {
    id: 'project-requirements',
    group: 'gear',
    order: 40,
    titleKey: 'project.requirements.title',
    title: 'Project Requirements',
    icon: ListPlus,
    purposeKey: 'project.requirements.purpose',
    purpose: 'Lenses, rigging, delivery',
    // True as soon as one of the four lists has an entry; missing and empty lists count as
    // nothing.
    holds: ({ projectRequirements: { lenses, vehicles } = {}, cartsAccessories, transportation }) =>
      [lenses?.selectedLenses, vehicles, cartsAccessories, transportation].some((list) => list?.length),
    load: () => import('./requirements/ProjectRequirementsTab'),
  },
]
