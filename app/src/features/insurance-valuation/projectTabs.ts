import { ShieldCheck } from 'lucide-react'
import type { ProjectTab } from '@/shared/contexts/registries'

export const projectTabs: ProjectTab[] = [
  {
    id: 'insurance',
    group: 'money',
    order: 105,
    titleKey: 'insurance.title',
    title: 'Insurance',
    icon: ShieldCheck,
    purposeKey: 'insurance.purpose',
    purpose: 'What the gear is worth, and what is covered',
    showsMoney: true,
    holds: ({ settings, insuranceDocuments }) => {
      const { rental, owned } = settings?.insuranceSettings ?? {}
      const isInsured = rental?.estimatedValue || rental?.ratePercent || owned?.ratePercent
      return Boolean(isInsured || insuranceDocuments?.length)
    },
    load: () => import('./project/InsuranceTab'),
  },
]
