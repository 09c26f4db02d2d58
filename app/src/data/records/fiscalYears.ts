import type { OpeningSums } from '@/data/accounting/ledger'
import type { VatStatus } from '@/data/companies'
import { type InState, recordList } from '../recordKind'

/** A business year of a company, whose books can be locked. */
export interface FiscalYear {
  id: string
  companyId?: string | null
  /** "YYYY-MM-DD"; both days belong to it. */
  start: string
  end: string
  /** When the books of this year were locked, if they are. */
  closedAt?: string | null
  /** Whether the company charged no VAT at the end of this year. What it does later doesn't change it. */
  isSmallBusiness?: boolean
  /** How that was before, where it changed: see `isSmallOn`. */
  vatChanges?: VatStatus['vatChanges']
  /**
   * Only in the first year with a Bilanz: what the change has brought, over how many years that is taxed, and what the
   * records knew of the beginning then.
   */
  transition?: { gain: number; years: number; found?: OpeningSums }
  /** Somebody's answers about payments that seemed to be booked twice. Each id says which payments were meant. */
  payments?: { id: string; isDouble: boolean }[]
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    fiscalYears: InState<typeof fiscalYears>
  }
}

export const fiscalYears = recordList<FiscalYear>('fiscalYears', {
  keepsDeleted: true,
  isLocked: ({ closedAt }) => !!closedAt,
  refersTo: { companyId: 'companies' },
})
