import { type InState, recordList } from '../recordKind'

/** A business year of a company, whose books can be locked. */
export interface FiscalYear {
  id: string
  companyId?: string | null
  /** "YYYY-MM-DD"; both days belong to it. */
  start: string
  end: string
  /** When its books were locked, if they are. */
  closedAt?: string | null
  /** Whether the company charged no VAT then. What it does in later years changes nothing of this one. */
  isSmallBusiness?: boolean
  /** Of the first year with a Bilanz: what the change has brought, and over how many years that is taxed. */
  transition?: { gain: number; years: number }
  /** What somebody has answered of payments that seemed to be booked twice, by what these stand for. */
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
