import { type InState, recordList } from '../recordKind'

/** A till. */
export interface CashRegister {
  id: string
  companyId?: string | null
  name: string
  /** Cash at the start. It can't be changed once the till has an entry. */
  openingBalance: number
  /** "YYYY-MM-DD", like all days here. */
  openingBalanceDate: string
  currency: 'EUR'
  /** An archived till takes no new entries. */
  status: 'active' | 'archived'
  /** The last day of the cash sheets that were handed out: until then nothing more comes into the book. */
  closedUntil?: string | null
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    cashRegisters: InState<typeof cashRegisters>
  }
}

export const cashRegisters = recordList<CashRegister>('cashRegisters', {
  keepsDeleted: true,
  bookkeeping: ['closedUntil'],
  refersTo: { companyId: 'companies' },
})
