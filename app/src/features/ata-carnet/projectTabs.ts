import { Luggage } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'carnet',
    tour: 'ata-carnet',
    group: 'papers',
    order: 130,
    titleKey: 'carnet.title',
    title: 'Carnet & Packing',
    icon: Luggage,
    purposeKey: 'carnet.purpose',
    purpose: 'Cases and customs',
    holds: ({ logistics }) =>
      Boolean(logistics?.cases.length || logistics?.carnet.destinationCountries.length),
    load: () => import('./CarnetWorkspaceTab'),
  },
]
