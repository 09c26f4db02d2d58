import type { ProjectTabProps } from '@/shared/contexts/registries'
import { TabSections } from './TabSections'

export default function BudgetTab({ projectId }: ProjectTabProps) {
  return <TabSections tab="budget" projectId={projectId} />
}
