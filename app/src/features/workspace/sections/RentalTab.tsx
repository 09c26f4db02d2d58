import type { ProjectTabProps } from '@/shared/contexts/registries'
import { TabSections } from './TabSections'

export default function RentalTab({ projectId }: ProjectTabProps) {
  return <TabSections tab="rental" projectId={projectId} />
}
