/*
 * Describes the logistics block of a project and brings an unknown value into that shape, filling
 * in whichever of its three parts is missing or of the wrong kind.
 */
import type { OpenRecord } from '@/types'
import { isRecord } from '../plain'

export interface CarnetMeta extends OpenRecord {
  number: string
  issuedBy: string
  /** "YYYY-MM-DD", like `expiryDate`. */
  issueDate: string
  expiryDate: string
  destinationCountries: string[]
  transitCountries: string[]
  currency: string
  validationStatus: 'draft' | 'ready' | 'needs_review' | 'errors'
  lastValidatedAt: string | null
  notes: string
}

/** How a project's gear travels: its cases and its customs document. */
export interface Logistics extends OpenRecord {
  cases: OpenRecord[]
  excludedItemIds: string[]
  carnet: CarnetMeta
}

/**
 * Made anew at each call, so that no two projects share the same country lists.
 */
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

/**
 * Other fields of the block are kept. Only the outer shape is checked: entries of the lists and
 * fields of an existing carnet pass as they are.
 */
export function normalizeLogistics(value: unknown): Logistics {
  const block = isRecord(value) ? value : {}
  // A complete block comes back as the same object, not a copy, so changing the result changes the
  // input.
  if (Array.isArray(block.cases) && Array.isArray(block.excludedItemIds) && isRecord(block.carnet))
    return block as Logistics
  return {
    ...block,
    cases: Array.isArray(block.cases) ? block.cases : [],
    excludedItemIds: Array.isArray(block.excludedItemIds) ? block.excludedItemIds : [],
    carnet: isRecord(block.carnet) ? (block.carnet as CarnetMeta) : buildCarnetMeta(),
  }
}
