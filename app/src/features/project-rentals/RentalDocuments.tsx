import { DocumentsOfTab } from '@/shared/components/documents/DocumentsOfTab'
import type { ProjectTabProps } from '@/shared/contexts/registries'

/** Offers, delivery notes and whatever else belongs to rented gear. */
export default function RentalDocuments({ projectId }: ProjectTabProps) {
  return <DocumentsOfTab projectId={projectId} field="rentalDocuments" />
}
