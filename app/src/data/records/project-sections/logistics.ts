import { isRecord } from '@/shared/utils/plain'
import { list, withFields } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

export interface CarnetMeta {
  number: string
  issuedBy: string
  /** "YYYY-MM-DD", like `expiryDate`. */
  issueDate: string
  expiryDate: string
  /** Country codes. */
  destinationCountries: string[]
  transitCountries: string[]
  currency: string
  validationStatus: 'draft' | 'ready' | 'needs_review' | 'errors'
  lastValidatedAt: string | null
  /** Tells whether anything has changed since the last check. */
  checkedContent?: string
  notes: string
}

/** A case, itself a row of the gear list, and the rows that are packed in it. */
export interface PackedCase {
  id: string
  contentIds?: string[]
}

/** How a project's gear travels: its cases and its customs document. */
export interface Logistics {
  cases: PackedCase[]
  excludedItemIds: string[]
  carnet: CarnetMeta
}

declare module '@/types/project' {
  interface ProjectSections {
    logistics?: Logistics
  }
}

const buildCarnetMeta = (): CarnetMeta => ({
  number: '',
  issuedBy: '',
  issueDate: '',
  expiryDate: '',
  destinationCountries: [],
  transitCountries: [],
  currency: 'EUR',
  validationStatus: 'draft',
  lastValidatedAt: null,
  notes: '',
})

export function normalizeLogistics(value: unknown): Logistics {
  const block = (isRecord(value) ? value : {}) as Partial<Logistics>
  return withFields(block, {
    cases: list(block.cases),
    excludedItemIds: list(block.excludedItemIds),
    carnet: isRecord(block.carnet) ? block.carnet : buildCarnetMeta(),
  }) as Logistics
}

export const logistics = projectSection('logistics', {
  read: normalizeLogistics,
  empty: () => normalizeLogistics(null),
  refersTo: { contentIds: null, excludedItemIds: null }, // rows of the gear list
})
