import type { BankSource } from '@/data/banking'
import { type InState, recordList } from '../recordKind'

/** A bank account, with its balance before the first line. */
export interface BankAccount {
  id: string
  userId: string
  companyId?: string | null
  displayName: string
  iban: string | null
  bic: string | null
  /** Three letters. */
  currency: string
  /** Before the first line. */
  openingBalance: number
  /** "YYYY-MM-DD", like all days here. */
  openingBalanceDate: string
  syncSource: BankSource
  status: 'active' | 'archived'
  notes: string | null
  /** Somebody knows that another account has the same IBAN. */
  accountDuplicateWarningAcknowledgedAt: string | null
  provider?: 'fints'
  /** A name for the connection to the bank, not a secret. */
  fintsCredentialId?: string
  fintsStatus?: 'active' | 'requires_tan'
  createdAt: string
  updatedAt: string
}

declare module '@/types/appState' {
  interface AppState {
    bankAccounts: InState<typeof bankAccounts>
  }
}

export const bankAccounts = recordList<BankAccount>('bankAccounts', {
  keepsDeleted: true,
  isSensitive: true,
  texts: { displayName: 'line' },
  refersTo: { companyId: 'companies', userId: null, fintsCredentialId: null },
})
