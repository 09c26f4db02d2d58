import { type InState, recordList } from '../recordKind'

export type LedgerAccountType = 'aktiv' | 'passiv' | 'ertrag' | 'aufwand' | 'eb'
export type LedgerSide = 'soll' | 'haben'

/** An account of a company's books. */
export interface LedgerAccount {
  id: string
  companyId: string
  /** Number of the account in the SKR04, such as "1800". */
  number: string
  name: string
  type: LedgerAccountType
  /** The side on which the account grows. */
  normalBalance: LedgerSide
  /** Where the account stands in Bilanz or GuV, such as "aktiv.umlauf". */
  position: string | null
  /** A percentage, such as 19. */
  taxRate: number | null
  /** An account with postings is switched off, never deleted. */
  active: boolean
  isSeed: boolean
  createdAt: string
  updatedAt: string
}

declare module '@/types/appState' {
  interface AppState {
    chartOfAccounts: InState<typeof chartOfAccounts>
  }
}

export const chartOfAccounts = recordList<LedgerAccount>('chartOfAccounts', {
  keepsDeleted: true,
  refersTo: { companyId: 'companies' },
})
