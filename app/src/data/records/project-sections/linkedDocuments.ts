import { texts } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

/** The ids of documents that a tab names; call sheets keep their own. That of a deleted one stays: it may come back. */
interface LinkedDocuments {
  // Side by side, and not in one record: two people may choose the first ones at once.
  insuranceDocuments?: string[]
  rentalDocuments?: string[]
}

declare module '@/types/project' {
  interface ProjectSections extends LinkedDocuments {}
}

export type DocumentLinks = keyof LinkedDocuments

export const insuranceDocuments = projectSection('insuranceDocuments', { read: texts })
export const rentalDocuments = projectSection('rentalDocuments', { read: texts })
