/*
 * Registers the contracts tab of a project, with the records it needs and a component that is
 * imported only once `load` is called.
 */
import { Signature } from 'lucide-react'
import { customerQuotes } from '@/data/records/customerQuotes'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'contracts',
    group: 'papers',
    order: 125,
    titleKey: 'contracts.title',
    title: 'Contracts',
    icon: Signature,
    purposeKey: 'contracts.purpose',
    purpose: 'Terms and signatures',
    holds: ({ id }, { contracts }) => contracts.some(({ projectId }) => projectId === id),
    // Unlike in `holds`, a contract marked as deleted doesn't count here.
    outlives: (id, { contracts }) => contracts.some((one) => one.projectId === id && !one.deleted),
    needs: [customerQuotes],
    load: () => import('./ContractsTab'),
  },
]
