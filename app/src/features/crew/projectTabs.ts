import { Users } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'crew',
    group: 'people',
    order: 80,
    titleKey: 'project.crew.title',
    title: 'Crew',
    icon: Users,
    purposeKey: 'project.crew.purpose',
    purpose: 'Who works on which day',
    holds: ({ crew, temporaryCrew }) => Boolean(crew?.length || temporaryCrew?.length),
    load: () => import('./CrewTab'),
  },
]
