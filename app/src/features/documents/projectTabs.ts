import { Folder } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'documents',
    group: 'papers',
    order: 120,
    titleKey: 'documents.title',
    title: 'Documents',
    icon: Folder,
    purposeKey: 'documents.purpose',
    purpose: 'Permits, offers, insurance',
    holds: ({ documents }) => Boolean(documents?.length),
    load: () => import('./DocumentsTab'),
  },
]
